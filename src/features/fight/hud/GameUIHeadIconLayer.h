#pragma once

#include <vector>

#include "ui/View.h"

namespace plorx {

class FightHero;
class FightLogicManager;
class HeadIcon;

// The row of the own cards' heads, the first card's on the right. Each shows HP and rage, and a tap
// releases the card's active skill.
class GameUIHeadIconLayer {
 public:
  GameUIHeadIconLayer(View row, FightLogicManager& battle) : ui(std::move(row)), m_battle(battle) {}

  void addHeroIcon();
  // Takes the place that was kept for him; without one he gets no button.
  void addAuxIcon(FightHero& hero);
  void setHeroIconState(bool enabled);
  void setHeroHp(FightHero& hero);
  void setLengQueShiJian(FightHero& hero, double percent, bool allowRelease);
  void setHeroDieIcon(FightHero& hero);

 private:
  struct Head {
    View root, button, hp, rage, glow, full;
    HeadIcon* icon = nullptr;
    FightHero* hero = nullptr;  // null in the place that is kept
    double percent = 0;
  };

  void createSkillIcon(FightHero* hero);
  void showCard(Head& head, FightHero* hero);
  Head* headOf(const FightHero* hero);
  void setFreeSkill(const View& button, int cardId);
  void pointAtOnce(const Head& head);

  View ui;
  FightLogicManager& m_battle;
  std::vector<Head> iconArray;  // from the left
  bool m_isSkillSeen = false;   // to which a finger has led
};

}  // namespace plorx
