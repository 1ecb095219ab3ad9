#pragma once

#include "engine/base/Ref.h"

namespace plorx {

class FightObject;
class Skill;
struct FighterEvent;

// Listens for the events that release one trigger skill.
class TriggerSkillSystem : public Counted {
 public:
  TriggerSkillSystem(Skill& skill, FightObject& owner);

  // It hears nothing more, not even of an event that is under way.
  void cleanObserver() { endLife(); }

 private:
  void listenerOwnAttack(const FighterEvent& event);
  void listenerFriendHPBelow30Part(const FighterEvent& event);
  void listenerSelfHPBelow30Part(const FighterEvent& event);
  void listenerHpEachDecrease15Part(const FighterEvent& event);
  void listenerChongSheng(const FighterEvent& event);
  void listenerFanJi(const FighterEvent& event);
  void listenerHeroDie(const FighterEvent& event);

  bool has(int trigger) const;
  void castOnceAWave();
  void castUnlessCasting();

  Skill& m_skill;
  FightObject& m_owner;
  int m_nextStep = 1;  // of 15 % each
  bool m_casting = false;
};

}  // namespace plorx
