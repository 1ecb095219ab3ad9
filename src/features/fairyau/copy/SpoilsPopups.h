#pragma once

#include "widgets/Rewards.h"
#include "widgets/Screen.h"

namespace plorx {

// What a chapter can yield.
class FairyauCopyRewardLayer : public Screen {
 public:
  explicit FairyauCopyRewardLayer(int chapter);
};

// What a fight has added to the guild's spoils.
class FairyauPrizelayer : public Screen {
 public:
  explicit FairyauPrizelayer(const Awards& spoils);
};

}  // namespace plorx
