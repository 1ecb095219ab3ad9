#pragma once

#include "battle/driver/FightConstData.h"
#include "ui/View.h"

namespace plorx {

class FightLogicManager;

// Casts the rune that the player has brought. Its doors open for each round's fighting and shut
// when the round is won. Where runes do not count there is only a lock.
class RuneButton {
 public:
  RuneButton(const View& hud, FightLogicManager& battle);

  void setFuLuState(FuLuState state, bool always) const;
  void setCount(int left) const;
  void open();
  void close();

  void setGuideStartFight();
  void startGuideFulu();

 private:
  void openDoors();
  void FuluClick();
  // The opening fight only shows it.
  bool forShow() const;

  FightLogicManager& m_battle;
  View ui, m_panel;  // empty without a button
  bool m_hasRune = false, m_ready = false, m_foughtBefore = false;
};

}  // namespace plorx
