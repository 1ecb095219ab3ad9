#pragma once

#include "devserver/Dice.h"
#include "devserver/Visit.h"

class MsgEventUnit;

namespace plorx::devserver::explore {

enum Event {
  kAwakening = 1,
  kAnecdote,
  kPedlar,
  kGuidance,
  kBox,
  kAmbush,
  kRival,
  kBlessing,
  kJigsaw,
  kJump,
  kBlank,
  kBadLuck,
  kLuck,
  kTeleport,
  kTree,
  kRuins,
  kAdventure,
  kInn,
  kClayTrial,
  kMountain,
};

// How move power appears in a list of rewards.
inline constexpr int kMovePowerItem = 46;
// Change cards: the hero's own look, and the first and last that the pedlar sells.
inline constexpr int kOwnLook = 61000, kFirstForSale = 61001, kLastForSale = 61004;

// What waits on a tile: its dialogue, opponents or goods, and the rewards on offer.
MsgEventUnit makeEvent(Visit& visit, int type, int difficulty, Dice dice);
// What a result earns of them, before luck. Refuses a gift that was not on offer.
Items earnedBy(int type, int result, const MsgEventUnit& event);

}  // namespace plorx::devserver::explore
