#pragma once

#include "features/login/AccountDialog.h"

namespace plorx {

// Goes on with the player of another account.
class AccountChangeLayer : public AccountDialog {
 public:
  explicit AccountChangeLayer(std::function<void()> changed);

 private:
  void getUserDeviceCode();
  void refused(int code) override;
};

}  // namespace plorx
