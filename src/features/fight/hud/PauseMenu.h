#pragma once

#include "ui/Callback.h"
#include "ui/Window.h"

namespace plorx {

// Each of its ways closes it first. The back key goes on with the battle. An empty `retry` leaves
// out that button.
class PauseMenu : public Window {
 public:
  PauseMenu(Callback<> goOn, Callback<> retry, Callback<> quit);
};

}  // namespace plorx
