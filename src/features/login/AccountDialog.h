#pragma once

#include <string>

#include "widgets/Screen.h"

class MsgReqAccount;

namespace plorx {

// The device's player has an account with a name now, or the device has another player.
enum class AccountChange { Bound, Switched };

// Asks for the name and the password of an account. What was typed ends with the dialog.
class AccountDialog : public Screen {
 protected:
  using Changed = Callback<AccountChange>;
  AccountDialog(std::string_view layout, Changed changed);

  // On success the device takes the account's code, a tip says so and the dialog closes.
  void send(MsgReqAccount& request, AccountChange change, Refused refused = CCMessageBoxForErrno);
  // Gives its place to the dialog for the other case.
  template <class Other>
  void replaceBy();

 private:
  void onExit() override;

  Changed m_changed;
};

// Gives this device's player an account, by which he is found again on other devices.
class AccountBindLayer : public AccountDialog {
 public:
  explicit AccountBindLayer(Changed changed);

  // Names the text that says what is wrong with the fields; "" when nothing is.
  static std::string faultOf(std::string_view account, std::string_view password,
                             std::string_view again);

 private:
  void bindAccount();
};

// Goes on with the player of another account.
class AccountChangeLayer : public AccountDialog {
 public:
  explicit AccountChangeLayer(Changed changed);

 private:
  void getUserDeviceCode();
};

}  // namespace plorx
