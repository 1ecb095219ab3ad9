/*
 * Tells the player of the shortage as soon as the layer is created, even before it is added to a
 * parent, and removes the layer on either button.
 */
#include "ui/dialogs/XianYuLessLayer.h"

#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"

namespace plorx {

Ref<XianYuLessLayer> XianYuLessLayer::create() {
  tell("txt_xianyu_less");
  return make<XianYuLessLayer>();
}

void XianYuLessLayer::btnClickBtnCB(Button button) {
  if (button == BTN_OK) ModulesManager::getInstance().excuteModuleByID(MODULE_CC);
  removeFromParent();
}

}  // namespace plorx
