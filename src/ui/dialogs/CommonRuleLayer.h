#pragma once

#include "engine/scene/Scene.h"
#include "tables/SystemTexts.h"

namespace plorx {

// The rules of one game mode, to scroll through. The mode's screen adds it over itself.
class CommonRuleLayer : public Layer {
 public:
  static Ref<CommonRuleLayer> create(Rule rule);

 private:
  void close();
};

}  // namespace plorx
