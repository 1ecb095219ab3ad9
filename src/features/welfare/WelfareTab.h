#pragma once

#include "widgets/Screen.h"

namespace plorx {

// A page of the welfare screen. It sends its own requests, and lives while its tab is chosen.
class WelfareTab : public Screen {
 protected:
  WelfareTab(std::string_view layout, Callback<> tipsChanged)
      : Screen(layout), refreshTips(std::move(tipsChanged)) {}

  // Has the screen draw the red dots of its tabs anew.
  const Callback<> refreshTips;
};

}  // namespace plorx
