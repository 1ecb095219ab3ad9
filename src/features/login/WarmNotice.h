#pragma once

#include "ui/dialogs/Dialog.h"

namespace plorx {

// Reminds a player without an account, before he enters the game, that he can bind one.
class WarmNotice : public Dialog {
 public:
  WarmNotice(Callback<> enter, Callback<> bind);
};

}  // namespace plorx
