#pragma once

#include <functional>

#include "engine/scene/Scene.h"

namespace plorx {

// The terms of use, with two consents to give.
class AgreementLayer : public Layer {
 public:
  explicit AgreementLayer(std::function<void()> agreed);

 private:
  int m_consents = 0;
};

}  // namespace plorx
