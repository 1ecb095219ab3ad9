#pragma once

#include "engine/scene/Scene.h"

namespace plorx {

// Tells a player that he is short of premium currency.
class XianYuLessLayer : public Layer {
 public:
  enum Button { BTN_OK, BTN_CANCEL };

  static Ref<XianYuLessLayer> create();
  // OK opens the charge screen; either one closes.
  void btnClickBtnCB(Button button);
};

}  // namespace plorx
