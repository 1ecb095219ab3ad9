#pragma once

#include "features/login/AccountDialog.h"

namespace plorx {

// Gives this device's player an account, by which he is found again on other devices.
class AccountBindLayer : public AccountDialog {
 public:
  explicit AccountBindLayer(std::function<void()> changed);

  // Names the text that says what is wrong with the fields; "" when nothing is.
  static std::string faultOf(std::string_view account, std::string_view password,
                             std::string_view again);

 private:
  void bindAccount();
};

}  // namespace plorx
