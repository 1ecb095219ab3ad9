#pragma once

#include "features/fight/result/ResultLayer.h"

namespace plorx {

// After a won challenge: both players, the rank before and after, and the prize for a better one.
class ArenaVictoryLayer : public ResultLayer {
 public:
  explicit ArenaVictoryLayer(FightLogicManager& battle);
};

}  // namespace plorx
