#pragma once

#include <functional>
#include <vector>

#include "battle/skills/SkillData.h"
#include "battle/skills/SkillTargetingSystem.h"
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace plorx {

class BulletArmature;
class FightHero;
class FightObject;
class Node;
class TriggerSkillSystem;
struct SpecialSkill;

// A fighter's or treasure's skill: it cools, chooses targets, goes off and hits.
// Runes and combined skills have no owner, and their attacker is null.
class Skill : public Counted {
 public:
  // Where on the map a bullet starts; asked only when there is one.
  using BulletStart = std::function<Vec2()>;

  static Ref<Skill> createSkill(int skillId, int level, bool isChild = false);
  explicit Skill(Ref<const SkillData> shared);
  ~Skill() override;

  // All skills of its id and level share it.
  const Ref<const SkillData> row;
  // What changes in a battle, from the row's values on.
  int jiNengId;           // states that raise skills move it
  double lengQueShiJian;  // at the caster's attack speed
  double time1, stateProb;

  void setOwnerObject(FightObject* owner);
  const SkillData& getSkillData() const { return *row; }
  const SpecialSkill& special() const { return m_special; }
  // Both also for its children.
  void initTriggerSkillSystem();
  void removeTriggerSkillSystem();
  bool isTriggerSkill(int trigger) const;

  // --- cool-down and rage ---
  void lengQue(double seconds);
  // Gives the gain as the player sees it.
  double recoveryActiveSkillPercent(double share);
  // By the attack speed, in ten-thousandths.
  void setLengQueShiJian(double speed);
  double getLengQueShiJian() const { return lengQueShiJian; }
  void setSkillTime(double milliseconds) { time1 = std::max(0.0, milliseconds); }
  void setSkillTimeFull() { time1 = lengQueShiJian; }
  double getSkillTime() const { return time1; }
  double getSkillProgressPercentage() const;
  bool isCompleteCooling() const {
    return row->zhuBeiDongBiaoShi < kKindAura && time1 >= lengQueShiJian;
  }

  // --- release ---
  // True when the caster's action has begun or, without one, the skill has hit.
  bool shiFangJiNeng(FightObject* attacker);
  // Depth 1 is the child, 2 the grandchild.
  bool childSkillShiFang(FightObject* attacker, int depth = 1);
  bool isReleaseSuccess() const;
  bool isCanSummonTarget(FightObject* attacker) const;
  // Chooses, with all its draws, and forgets the choice.
  bool isHaveAttackTarget(FightObject* attacker);
  void triggerEntrance();
  // Uses up the rescue that it allows.
  bool canTriggerHpEqualZeroSkill(FightObject* owner);
  // The caster's action is over.
  void skillEnd(FightObject* attacker);

  // --- targets ---
  const Targets& xuanZeMuBiao(FightObject* attacker) { return m_targeting.xuanZeMuBiao(attacker); }
  void setTargetKaPai(FightObject* target) { m_targeting.setTargetKaPai(target); }
  // Changes with the next choice, which any hit may bring: walk a copy.
  const Targets& getSkillTargetArray() const { return m_targeting.getSkillTargetArray(); }
  FightObject* firstTarget() const;
  // The first for the first hit of a release, the second for the second; null beyond the last.
  FightObject* targetOfThisHit() const;
  void cleanSkillTargetArray() { m_targeting.cleanSkillTargetArray(); }
  void removeSkillTarget(const FightObject* target) { m_targeting.removeSkillTarget(target); }
  void removeTargetCache();
  void setWeiYiTarget(FightObject* fighter);

  // --- hits ---
  // One moment of a release, for all its targets. False when nobody was hit.
  bool beginAttackTarget(FightObject* attacker, const BulletStart& bulletStart = {},
                         bool canAddStatus = true, int skSteps = kHitFull);
  // The same from a frame event of one of its effects, which may bring a bullet of its own.
  bool txArmatureAttackTarget(FightObject* attacker, int bullet, const BulletStart& bulletStart,
                              bool canAddStatus, int skSteps);
  // An aura that holds for a whole side reaches one who lacks it, if he is of that side.
  void renewAura(FightObject& target);
  void txArmatureAttackHostTarget(FightObject* attacker, FightObject* target, int skSteps);
  void hurtTarget(FightObject* attacker, FightObject& target, bool canAddStatus);
  void playHitSound() const;
  // `count` targets have been shown in this hit before.
  void displaySkillsEffects(FightObject* attacker, FightObject* target, int count = 0);
  void displaySummonKaPaiSkillsEffects(FightObject* summon);
  // True when the bullet may go on.
  bool bulletTouchTargetCallBack(FightObject* attacker, FightObject* target,
                                 BulletArmature* bullet = nullptr);
  // A share that is added to a heal.
  double getTreatmentSkillsAdditionRatio(FightObject* attacker, FightObject* target) const;

  // --- what states change ---
  void setStateProb(double change);
  void setZhuangTaiTimeIncremental(int dataType, double value);
  // How long the state of that row lasts when this skill lays it.
  double stateTime(const FuJiaZhuangTaiData& state) const;

  // The release has given its caster rage.
  bool getAttackTargetTimes() const { return m_AttackTargetTimes; }
  void setAttackTargetTimes(bool paid) { m_AttackTargetTimes = paid; }
  // Both open again with each wave.
  bool getCanUseLimitOnce() const { return canUseLimitOnce; }
  void setCanUseLimitOnce(bool open) { canUseLimitOnce = open; }
  bool getCanTriggerSkill() const { return canTriggerSkill; }
  void setCanTriggerSkill(bool open) { canTriggerSkill = open; }
  // The phantom whose box hits.
  Node* getTouchTarget() const { return m_TouchTarget.get(); }
  void setTouchTarget(Node* phantom);
  void resetQibaolinglongtaTargetPointArr() { qibaolinglongtaTargetPointArr.clear(); }

  Ref<Skill> childSkill;
  int attackTimes = 0;  // the hit of this release that comes next, from 1
  int skWuXing = 0;     // the element of this hit
  bool canUseWanShouWuJiang = true, canUseChongSheng = true;
  std::vector<Vec2> qibaolinglongtaTargetPointArr;  // where enemies fell

 private:
  bool faDongGongJi(FightObject* attacker);
  bool releasesAlternative(FightObject* attacker) const;
  bool hasChild(ChildTrigger trigger) const {
    return childSkill && row->childSkillTriggerType == trigger;
  }

  bool deliver(FightObject* attacker, int bullet, const BulletStart& bulletStart, bool canAddStatus,
               int skSteps);
  bool attackNoBullet(FightObject* attacker, bool canAddStatus, int skSteps);
  int attackTarget(FightObject* attacker, FightObject& target, int count, bool canAddStatus,
                   int skSteps);
  bool canAttackTarget(FightObject& target) const;
  bool checkAttackTarget(FightObject* attacker, FightObject& target);
  void onlyHurtTarget(FightObject* attacker, FightObject& target);
  void onlyAddState(FightObject* attacker, FightObject& target, bool canAddStatus,
                    std::function<void()> afterState = {});

  const SpecialSkill& m_special;
  std::vector<double> m_stateTimes;  // of the row's m_stateDataTable
  FightObject* m_owner = nullptr;
  SkillTargetingSystem m_targeting{*row};
  Ref<TriggerSkillSystem> m_triggers;
  Weak<Node> m_TouchTarget;
  bool m_AttackTargetTimes = false, canUseLimitOnce = true, canTriggerSkill = true;
  bool canHurt = false;  // the last test of a states-only hit passed, whoever was tested
};

}  // namespace plorx
