#pragma once

#include <string_view>

#include "ui/View.h"

namespace plorx {

// The sheets of the treasure house stay for as long as this does.
struct TreasureSheets {
  TreasureSheets();
  TreasureSheets(const TreasureSheets&) = delete;
  ~TreasureSheets();
};

// These two play over the middle of a place, and begin anew when they are still playing there.
void playUpgradeArm(const View& place);
void playLightAni(const View& place, std::string_view picture);

// The treasure shakes in a blaze of light, behind the waiting mask; then its dialog opens.
void celebrateActivation(const View& screen, int treasureId);
// The dialog that compares the treasure before and after, brought in by its title.
void celebrateBreakThrough(int treasureId, int attributesBefore);

}  // namespace plorx
