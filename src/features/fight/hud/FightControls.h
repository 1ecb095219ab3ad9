#pragma once

#include "ui/View.h"

namespace plorx {

class FightLogicManager;
class Row;

// The HUD's switches: auto fight, speed, skip and the combined skill, with the tutorial's fingers
// on them.
class FightControls {
 public:
  FightControls(View hud, FightLogicManager& battle);

  void guideAutoFight(int guide, const View::Call& done);
  void guideCombineSkill(const Row& event, const View::Call& done);

 private:
  void bindAutoFight();
  void showAutoFight(bool on) const;
  void atomicfight();
  void showSpeed() const;
  void clickTimeScaleCB();
  void BtnSkipFightClick();

  View ui;
  FightLogicManager& m_battle;
};

}  // namespace plorx
