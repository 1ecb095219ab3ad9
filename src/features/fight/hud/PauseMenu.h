#pragma once

#include "ui/Callback.h"
#include "ui/Window.h"

namespace plorx {

// Each of its three ways closes it first. The back key goes on with the battle.
class PauseMenu : public Window {
 public:
  PauseMenu(Callback<> goOn, Callback<> retry, Callback<> quit);
};

}  // namespace plorx
