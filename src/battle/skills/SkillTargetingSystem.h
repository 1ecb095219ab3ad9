#pragma once

#include <vector>

namespace plorx {

class FightHero;
class FightObject;
class SkillData;

using Targets = std::vector<FightObject*>;

// Chooses the targets of one skill and keeps them until the next choice.
class SkillTargetingSystem {
 public:
  explicit SkillTargetingSystem(const SkillData& skill) : m_skill(skill) {}

  // No attacker is a rune or a combined skill, cast from the player's side.
  const Targets& xuanZeMuBiao(FightObject* attacker);
  void setTargetKaPai(FightObject* target);
  void insertTarget(FightObject* target);
  const Targets& getSkillTargetArray() const { return m_targets; }
  void cleanSkillTargetArray();
  void removeSkillTarget(const FightObject* target);
  // Of those that can be attacked; -1 for none, or with a treasure among them.
  float getTargetArrCenterX() const;

  // Sacrifices are marked from their choice to the hit, so that nobody else chooses them, too.
  // Emptying the list also takes the marks off.
  void releaseSacrifices();

 private:
  bool specialMuBiaoCeLueDL(FightObject* attacker);
  void xuanZeMuBiaoZhenYingDL(FightObject* attacker);
  void xuanZeMuBiaoCeLue(FightObject* attacker, std::vector<FightHero*> candidates);
  bool admits(const FightObject* attacker, FightHero& fighter) const;

  const SkillData& m_skill;
  Targets m_targets;
  std::vector<FightHero*> m_marked;
};

}  // namespace plorx
