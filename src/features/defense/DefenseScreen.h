#pragma once

#include "widgets/Screen.h"

namespace plorx {

// What the three scenes of the defences begin with.
class DefenseScreen : public SceneScreen {
 protected:
  DefenseScreen(std::string_view layout, int module);
  // The resource bar, and with it the way back to the city.
  void addBar();
};

}  // namespace plorx
