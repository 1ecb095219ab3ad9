/*
 * Checks a name and a password typed twice and, when they pass, asks for them to be bound to this
 * device's player. The member faultOf() puts name and password in turn through the free function
 * of the same name and compares the two passwords last. bindAccount() shows the first fault as a
 * tip and stops there, so send() gets a request only for fields without one.
 */
#include "features/login/AccountBindLayer.h"

#include <algorithm>

#include "features/login/AccountChangeLayer.h"
#include "msgaccount.pb.h"
#include "player/AccountData.h"
#include "player/UserDevice.h"
#include "runtime/Texts.h"
#include "ui/TipsHelper.h"

namespace plorx {
namespace {

// The first test that fails decides: "a b" is reported as "_illegal" for its length, not as
// "_invalid" for its space. size() counts bytes.
std::string faultOf(std::string_view text, const std::string& field) {
  const auto forbidden = [](char c) {
    return c == ' ' || c == '\n' || static_cast<unsigned char>(c) > 127;
  };
  if (text.empty()) return "txt_" + field + "_null";
  if (text.size() < 6 || text.size() > 16) return "txt_" + field + "_illegal";
  if (std::ranges::any_of(text, forbidden)) return "txt_" + field + "_invalid";
  return "";
}

}  // namespace

AccountBindLayer::AccountBindLayer(std::function<void()> changed)
    : AccountDialog("1login/reg_login", std::move(changed)) {
  bindButton("regist_btn", "注册", [this] { bindAccount(); });
  bindButton("close_btn", "关闭按钮", [this] { removeFromParent(); });
  bindText("own_text", "已有账号", [this] { replaceBy(make<AccountChangeLayer>(m_changed)); });
}

std::string AccountBindLayer::faultOf(std::string_view account, std::string_view password,
                                      std::string_view again) {
  // The qualifier is needed, since inside the class the member faultOf() hides the free function.
  if (std::string fault = plorx::faultOf(account, "username"); !fault.empty()) return fault;
  if (std::string fault = plorx::faultOf(password, "password"); !fault.empty()) return fault;
  return password == again ? "" : "txt_password_error";
}

void AccountBindLayer::bindAccount() {
  const std::string fault =
      faultOf(typed("user_text"), typed("password_text"), typed("again_text"));
  if (!fault.empty()) return TipsHelper::createPopTipsView(txt(fault));
  MsgReqAccount request;
  request.set_opt(AccountData::BIND_ACCOUNT);
  request.set_device_code(UserDevice::getInstance().getDeveiceCode());
  send(request, "txt_bind_success");
}

}  // namespace plorx
