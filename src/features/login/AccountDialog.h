#pragma once

#include <string>

#include "widgets/Screen.h"

class MsgReqAccount;

namespace plorx {

// Asks for the name and the password of an account. What was typed ends with the dialog.
class AccountDialog : public Screen {
 protected:
  // `changed` hears that the device now belongs to another account, or to one with a name.
  AccountDialog(std::string_view layout, Callback<> changed);

  // On success the device takes the account's code, `done` is shown as a tip and the dialog closes.
  void send(MsgReqAccount& request, const char* done, Refused refused = CCMessageBoxForErrno);
  // Gives its place to the dialog for the other case.
  template <class Other>
  void replaceBy();

 private:
  void onExit() override;

  Callback<> m_changed;
};

// Gives this device's player an account, by which he is found again on other devices.
class AccountBindLayer : public AccountDialog {
 public:
  explicit AccountBindLayer(Callback<> changed);

  // Names the text that says what is wrong with the fields; "" when nothing is.
  static std::string faultOf(std::string_view account, std::string_view password,
                             std::string_view again);

 private:
  void bindAccount();
};

// Goes on with the player of another account.
class AccountChangeLayer : public AccountDialog {
 public:
  explicit AccountChangeLayer(Callback<> changed);

 private:
  void getUserDeviceCode();
};

}  // namespace plorx
