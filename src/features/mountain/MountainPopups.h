#pragma once

#include "widgets/Rewards.h"
#include "widgets/Screen.h"

namespace plorx {

// The three bonuses that can be bought for one climb.
class MountainBonusLayer : public Screen {
 public:
  MountainBonusLayer();

 private:
  void buy(int row);
  void showBought(int row, bool bought);
};

// What a sweep has brought.
class MountainCleanDrop : public Screen {
 public:
  explicit MountainCleanDrop(const Awards& drops);
};

}  // namespace plorx
