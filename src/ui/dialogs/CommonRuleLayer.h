#pragma once

#include "tables/SystemTexts.h"
#include "ui/Window.h"

namespace plorx {

// The rules of one game mode, to scroll through. The mode's screen adds it over itself.
class CommonRuleLayer : public Window {
 public:
  static Ref<CommonRuleLayer> create(Rule rule) { return make<CommonRuleLayer>(rule); }
  explicit CommonRuleLayer(Rule rule);
};

}  // namespace plorx
