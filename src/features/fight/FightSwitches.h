#pragma once

#include "ui/View.h"

namespace plorx {

// Show and hide what the tables of fight types switch on and off: in the HUD's layout, and in that
// of the victory or the defeat.
struct FightSwitches {
  static void applyToHud(const View& ui, int fightType);
  static void applyToResult(const View& ui, int fightType);
};

}  // namespace plorx
