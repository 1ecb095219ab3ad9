#pragma once

#include "tables/Random.h"

namespace plorx {
class FightLogicManager;
}

namespace plorx::bouts {

// A restless player: from the first blow on he taps heads, rune and chests, and switches auto
// fight, speed and pause. The same seed does the same in the same frames.
class Hand {
 public:
  explicit Hand(int seed);

  void beforeFrame(FightLogicManager& battle);
  bool holdsItUp() const { return m_pauseLeft > 0; }

 private:
  Random m_dice;
  bool m_began = false;
  int m_pauseLeft = 0;
};

}  // namespace plorx::bouts
