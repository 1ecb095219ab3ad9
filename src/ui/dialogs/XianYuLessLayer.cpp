#include "ui/dialogs/XianYuLessLayer.h"

#include "runtime/Texts.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/TipsHelper.h"

namespace plorx {

Ref<XianYuLessLayer> XianYuLessLayer::create() {
  TipsHelper::createPopTipsView(txt("txt_xianyu_less"));
  return make<XianYuLessLayer>();
}

void XianYuLessLayer::btnClickBtnCB(Button button) {
  if (button == BTN_OK) ModulesManager::getInstance().excuteModuleByID(MODULE_CC);
  removeFromParent();
}

}  // namespace plorx
