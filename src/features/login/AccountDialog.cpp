/*
 * Holds both account dialogs and the sending they share. Each dialog checks its fields, sets the
 * option of the request and hands it to send(), which adds name and password and waits for the
 * answer. On success the device code from the answer is stored before the dialog closes and the
 * callback runs with the kind of change. replaceBy() passes that same callback on to the other
 * dialog, so the opener is told whichever of the two finishes the job.
 */
#include "features/login/AccountDialog.h"

#include <algorithm>

#include "msgaccount.pb.h"
#include "player/AccountData.h"
#include "player/UserDevice.h"
#include "runtime/ErrorCodes.h"
#include "ui/Tell.h"

namespace plorx {
namespace {

std::string faultOfField(std::string_view text, const std::string& field) {
  const auto forbidden = [](char c) {
    return c == ' ' || c == '\n' || static_cast<unsigned char>(c) > 127;
  };
  // The texts are named by field: a name of 5 bytes gives "txt_username_illegal", one of 6 to 16
  // passes on to the character test.
  if (text.empty()) return "txt_" + field + "_null";
  if (text.size() < 6 || text.size() > 16) return "txt_" + field + "_illegal";
  if (std::ranges::any_of(text, forbidden)) return "txt_" + field + "_invalid";
  return "";
}

}  // namespace

AccountDialog::AccountDialog(std::string_view layout, Changed changed)
    : Screen(layout), m_changed(std::move(changed)) {}

void AccountDialog::onExit() {
  // Runs for both dialogs, though only the binding one reads "again_text".
  for (const char* field : {"password_text", "again_text"}) ui.find(field).setText("");
}

// The caller sets the option beforehand, and for binding the device code too; name and password
// are read from the fields at the moment of sending.
void AccountDialog::send(MsgReqAccount& request, AccountChange change, Refused refused) {
  request.set_account(ui["user_text"].text());
  request.set_pass_word(ui["password_text"].text());
  const auto accepted = [this, change] {
    const MsgAnsAccount& answer = AccountData::getInstance().getMsgAns();
    UserDevice::getInstance().setBindingDeveiceCode(answer.device_code());
    tell(change == AccountChange::Bound ? "txt_bind_success" : "txt_account_change_success");
    // The callback waits for the closing, so whatever it opens doesn't compete with this dialog.
    closeAfter([this, change] { m_changed(change); });
  };
  AccountData::getInstance().accountMsgReq(request, onAnswer(accepted, std::move(refused)));
}

// Defined in this source file, which is enough as long as both uses, one in each dialog below,
// stay in it.
template <class Other>
void AccountDialog::replaceBy() {
  closeAfter([this] { popup<Other>(m_changed); });
}

// --- binding ---

AccountBindLayer::AccountBindLayer(Changed changed)
    : AccountDialog("1login/reg_login", std::move(changed)) {
  bindClose("close_btn", "关闭按钮");
  ui["regist_btn"].bindBTN("注册", [this] { bindAccount(); });
  ui["own_text"].bindTouch("已有账号", [this] { replaceBy<AccountChangeLayer>(); });
}

std::string AccountBindLayer::faultOf(std::string_view account, std::string_view password,
                                      std::string_view again) {
  // One fault at a time, the name's before the password's; the repetition is compared only once
  // the password itself is acceptable.
  if (std::string fault = faultOfField(account, "username"); !fault.empty()) return fault;
  if (std::string fault = faultOfField(password, "password"); !fault.empty()) return fault;
  return password == again ? "" : "txt_password_error";
}

void AccountBindLayer::bindAccount() {
  const std::string fault =
      faultOf(ui["user_text"].text(), ui["password_text"].text(), ui["again_text"].text());
  if (!fault.empty()) return tell(fault);
  MsgReqAccount request;
  request.set_opt(AccountData::BIND_ACCOUNT);
  request.set_device_code(UserDevice::getInstance().getDeveiceCode());
  send(request, AccountChange::Bound);
}

// --- another account ---

AccountChangeLayer::AccountChangeLayer(Changed changed)
    : AccountDialog("1login/changelogin", std::move(changed)) {
  bindClose("return_btn", "返回注册");
  ui["login_btn"].bindBTN("登陆", [this] { getUserDeviceCode(); });
  ui["register_text"].bindTouch("注册", [this] { replaceBy<AccountBindLayer>(); });
}

void AccountChangeLayer::getUserDeviceCode() {
  if (ui["user_text"].text().empty()) return tell("txt_username_null");
  if (ui["password_text"].text().empty()) return tell("txt_password_null");
  MsgReqAccount request;
  request.set_opt(AccountData::GET_DEVICE_CODE);
  // Replaces the default handler for refusals, so codes other than the two below must be passed on
  // to CCMessageBoxForErrno() here.
  send(request, AccountChange::Switched, [](int code) {
    using namespace errorcodes;
    const bool unknown = code == RET_NO_RECORDER || code == ERROR_ACCOUNT_OR_PASSWORD;
    unknown ? tell("txt_login_desc_1") : CCMessageBoxForErrno(code);
  });
}

}  // namespace plorx
