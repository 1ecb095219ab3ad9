#pragma once

#include "widgets/Screen.h"

namespace plorx {

// The fortune slip of the day, which the player may have drawn anew for a price.
class DivineLayer : public Screen {
 public:
  DivineLayer();

 private:
  void showFortune();
  void showBonuses();
  void askToRedraw();
  void celebrate();
};

}  // namespace plorx
