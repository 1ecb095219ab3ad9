#include "features/login/RealNameLayer.h"

#include "engine/controls/Button.h"
#include "engine/controls/TextInput.h"
#include "platform/Platform.h"
#include "platform/Storage.h"
#include "runtime/Values.h"
#include "runtime/VerifyID.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"
#include "ui/TipsHelper.h"

namespace plorx {

RealNameLayer::RealNameLayer() : m_ui(QKUI::getUI("1login/shimingrenzheng")) {
  addChild(m_ui);
  QKUI::bindBTN(QKUI::need<Button>(*m_ui, "button_ok"), *this, "确定").cb_click = [this](Button&) {
    okCallback();
  };
  QKUI::bindBTN(QKUI::need<Button>(*m_ui, "button_cancle"), *this, "取消").cb_click =
      [this](Button&) { removeFromParent(); };
  bindReturnKey(*this, [this] { removeFromParent(); });
}

std::string_view RealNameLayer::faultOf(std::string_view name, std::string_view number) {
  const size_t letters = utfstrlen(name);
  if (letters < 2 || letters > 4) return "名字无效";
  if (VerifyID(number) != IDCheck::err_success) return "身份证无效";
  return "";
}

void RealNameLayer::okCallback() {
  const std::string_view fault = faultOf(QKUI::need<TextInput>(*m_ui, "input_name").text(),
                                         QKUI::need<TextInput>(*m_ui, "input_number").text());
  if (!fault.empty()) return TipsHelper::createPopTipsView(std::string(fault));
  Platform::current().storage->setInteger(kDone, 1);
  removeFromParent();
}

}  // namespace plorx
