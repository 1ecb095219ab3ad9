#pragma once

#include <string_view>

#include "battle/fighters/FighterConst.h"

namespace plorx {

// A fighter's behaviour: it is in one state, which acts when it is entered, on ticks and when it is
// left. An entry may change the state again; it then still does the rest of its own steps.
class StateMachine {
 public:
  explicit StateMachine(FightHero& owner) : m_owner(owner) {}

  KaPaiState current() const { return m_current; }
  // Without leaving or entering anything.
  void SetCurrentState(KaPaiState state) { m_current = state; }
  // The dead only revive or leave, and who is leaving does nothing else.
  bool mayEnter(KaPaiState state) const;
  // The permissions are worked out between exit and entry. False for the state that it is in, and
  // for one that it may not enter.
  bool changeState(KaPaiState state);
  void update();
  // For the battle's test mode.
  std::string_view label() const;

  double searchRangeSquared = 0;  // while seeking
  double summonSeconds = 0;       // how long a summon takes to appear

 private:
  FightHero& m_owner;
  KaPaiState m_current = KaPaiGlobalState;
};

}  // namespace plorx
