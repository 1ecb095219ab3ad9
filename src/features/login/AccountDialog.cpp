#include "features/login/AccountDialog.h"

#include "engine/controls/Button.h"
#include "engine/controls/Text.h"
#include "engine/controls/TextInput.h"
#include "msgaccount.pb.h"
#include "net/QKMessage.h"
#include "player/AccountData.h"
#include "player/UserDevice.h"
#include "runtime/Texts.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"
#include "ui/TipsHelper.h"

namespace plorx {

AccountDialog::AccountDialog(std::string_view layout, std::function<void()> changed)
    : m_changed(std::move(changed)), m_ui(QKUI::getUI(layout)) {
  addChild(m_ui);
  bindReturnKey(*this, [this] { removeFromParent(); });
}

void AccountDialog::onExit() {
  for (const char* field : {"password_text", "again_text"}) {
    if (auto* input = QKUI::getChildByName<TextInput>(*m_ui, field)) input->setText("");
  }
}

std::string AccountDialog::typed(std::string_view field) const {
  return QKUI::need<TextInput>(*m_ui, field).text();
}

void AccountDialog::bindButton(const char* button, const char* operation,
                               std::function<void()> click) {
  QKUI::bindBTN(QKUI::need<Button>(*m_ui, button), *this, operation).cb_click =
      [click = std::move(click)](Button&) { click(); };
}

void AccountDialog::bindText(const char* text, const char* operation, std::function<void()> click) {
  QKUI::bindTextView(QKUI::need<Text>(*m_ui, text), *this, operation).cb_click =
      [click = std::move(click)](Text&) { click(); };
}

void AccountDialog::send(MsgReqAccount& request, const char* done) {
  request.set_account(typed("user_text"));
  request.set_pass_word(typed("password_text"));
  AccountData::getInstance().accountMsgReq(
      request, {this, [this, done] {
                  if (const int code = QKMessage::sharedMessage().getErrorCode())
                    return refused(code);
                  UserDevice::getInstance().setBindingDeveiceCode(
                      AccountData::getInstance().getMsgAns().device_code());
                  TipsHelper::createPopTipsView(txt(done));
                  if (m_changed) m_changed();
                  removeFromParent();
                }});
}

void AccountDialog::replaceBy(const Ref<AccountDialog>& other) {
  parent()->addChild(other);
  removeFromParent();
}

}  // namespace plorx
