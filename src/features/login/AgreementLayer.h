#pragma once

#include "widgets/Screen.h"

namespace plorx {

// The terms of use, with two consents to give.
class AgreementLayer : public Screen {
 public:
  explicit AgreementLayer(Callback<> agreed);

 private:
  int m_consents = 0;
};

}  // namespace plorx
