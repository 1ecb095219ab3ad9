/*
 * Takes the name and password of an existing account and sends them with the request for that
 * account's device code. Empty fields are caught here with a tip of their own, and a refusal comes
 * back through refused().
 */
#include "features/login/AccountChangeLayer.h"

#include "features/login/AccountBindLayer.h"
#include "msgaccount.pb.h"
#include "player/AccountData.h"
#include "runtime/ErrorCodes.h"
#include "runtime/Texts.h"
#include "ui/TipsHelper.h"

namespace plorx {

AccountChangeLayer::AccountChangeLayer(std::function<void()> changed)
    : AccountDialog("1login/changelogin", std::move(changed)) {
  bindButton("login_btn", "登陆", [this] { getUserDeviceCode(); });
  bindButton("return_btn", "返回注册", [this] { removeFromParent(); });
  bindText("register_text", "注册", [this] { replaceBy(make<AccountBindLayer>(m_changed)); });
}

void AccountChangeLayer::getUserDeviceCode() {
  // Only emptiness is tested, not the length and character rules of a new account; whether the
  // pair fits is left to the answer.
  if (typed("user_text").empty()) return TipsHelper::createPopTipsView(txt("txt_username_null"));
  if (typed("password_text").empty())
    return TipsHelper::createPopTipsView(txt("txt_password_null"));
  MsgReqAccount request;
  request.set_opt(AccountData::GET_DEVICE_CODE);
  send(request, "txt_account_change_success");
}

void AccountChangeLayer::refused(int code) {
  // Both codes lead to the same text, which therefore doesn't tell them apart.
  if (code == errorcodes::RET_NO_RECORDER || code == errorcodes::ERROR_ACCOUNT_OR_PASSWORD) {
    TipsHelper::createPopTipsView(txt("txt_login_desc_1"));
  }
}

}  // namespace plorx
