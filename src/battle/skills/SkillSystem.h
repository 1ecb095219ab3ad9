#pragma once

#include <vector>

#include "engine/base/Ref.h"

namespace plorx {

class FightObject;
class Skill;
class SkillData;

// The skills of one fighter or treasure, and which of them goes off next.
class SkillSystem {
 public:
  explicit SkillSystem(FightObject& owner);
  ~SkillSystem();

  // In place of those that it has: the open ones of a record's list of {id, level}.
  template <class Entry>
  void addSkillWithDataSystem(const std::vector<Entry>& skills) {
    removeAllSkill();
    for (const Entry& skill : skills) addOpenSkill(skill.id, skill.level);
  }
  Skill* addSkill(int skillId, int level);
  Skill* addSkillWithData(Ref<const SkillData> data);
  void removeAllSkill();
  const std::vector<Ref<Skill>>& getSkillArray() const { return m_skills; }
  Skill* getSkillById(int skillId) const;
  // The active skill, or null.
  Skill* getZhuDongJi() const;

  // Releases the most urgent of those that have cooled.
  void updateFreeSkill();
  void skillLengQue(double seconds);
  // A tap on the fighter's head. True when the active skill was let go.
  bool shiFangZhuDongJi();
  double recoveryActiveSkillPercent(double share);
  // Casts the auras whose state the owner does not carry.
  void triggerSkill4();
  // Those that lie on the enemy have to be cast on each wave.
  void castAurasOnEnemies();
  // Lays those for a whole side on one who lacks them.
  void renewAuras(FightObject& fighter) const;
  // Has the owner strike back with this skill, which may be another's, unless he is doing so.
  void counter(Skill& skill, FightObject& striker);
  // True when a skill has gone off that cancels the fatal hit.
  bool checkTriggerFatalInJurySkill();
  // The skill that may go off at no HP, or null.
  Skill* checkTriggerHeroHpEqualZero();

  void resetAllSkillLengQueTime();  // at a revival
  void initAllSkillLengQueTime();   // at death
  void removeSkillTargetCache();
  void allSkillInitTriggerSkillSystem();
  void allSkillRemoveTriggerSkillSystem();
  void releaseAdmissionEventToAllSkill();

  // By a skill's m_release_state: which of the two release tables holds.
  void setCardStateData(int releaseState) { m_ignoresAttacks = releaseState != 0; }
  bool ignoresAttacks() const { return m_ignoresAttacks; }

  // --- what states and attributes change ---
  void setPgStateProb(double change);
  void setSkillStateProb(double change, int skillId);
  void setZhuangTaiTimeIncremental(int dataType, double value);
  void attackAddSppeed(double speed);
  void changeSkillLv(int change);

 private:
  void castInNextFrame(const Ref<Skill>& aura);
  void addOpenSkill(int skillId, int level);
  Skill* normalAttack() const;
  bool mayRelease(Skill& skill) const;

  FightObject& m_owner;
  std::vector<Ref<Skill>> m_skills;
  bool m_ignoresAttacks = false, m_countering = false;
};

}  // namespace plorx
