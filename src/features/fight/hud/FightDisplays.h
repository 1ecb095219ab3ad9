#pragma once

#include "ui/View.h"

namespace plorx {

class FightHero;
class FightLogicManager;

// What the HUD tells: clock, round, gold and chests, the large bar, the two players, the waves.
class FightDisplays {
 public:
  FightDisplays(View hud, FightLogicManager& battle);

  void setTime(double secondsLeft) const;
  void setRound(int round, int total) const;
  void setGoldCount(int gold) const;
  void setBoxCount(int count) const;
  void addPXxueLiang(FightHero& beast) const;
  void addWallxueLiang(FightHero& wall) const;
  void showEnemyWaveTip(int wave);
  Ref<Node> getWuXingIcon(int element) const;
  Ref<Node> getMianShangIcon() const;
  // The result is taken: nothing moves any more.
  void stop() const;

 private:
  void followHp(FightHero& fighter, std::string_view icon, std::string_view bar, bool warns) const;
  void showInnerValues() const;

  View ui, m_waveTip;
  FightLogicManager& m_battle;
};

}  // namespace plorx
