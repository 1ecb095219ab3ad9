#pragma once

#include <deque>

#include "battle/scene/MyCamera.h"

namespace plorx {

class FightHero;
class FightLogicManager;
class Skill;

// The close-ups of the player's active skills, one at a time and in real time. A card's skill
// starts with its close-up; the screen draws portrait and letters along.
class GameActiveSkillEffectLayer {
 public:
  GameActiveSkillEffectLayer(FightLogicManager& battle, Node& map)
      : camera(map), m_battle(battle) {}

  void runActiveSkillAni(FightHero& hero, Skill& skill);
  // Those that wait never start.
  void clear();

  MyCamera camera;

 private:
  struct Release {
    FightHero* hero;
    Skill* skill;
  };

  void shiFangActiveSkill();
  void overCallback();

  FightLogicManager& m_battle;
  std::deque<Release> m_waiting;
  bool m_isPlayAni = false;
};

}  // namespace plorx
