/*
 * Carries a skill through a battle: cooling, release, and the changes that states make to its
 * values. The row is shared and const, so what changes is copied into the skill. shiFangJiNeng()
 * resets the cool-down, rolls the chance, chooses targets and settles which of skill and child
 * goes off; faDongGongJi() then starts the caster's action or, without one, hits at once. Children
 * are skills themselves, so many calls pass down the chain. The owner must be set before the
 * trigger system is made.
 */
#include "battle/skills/Skill.h"

#include "battle/driver/FightLogicManager.h"
#include "battle/driver/TeamManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/skills/SpecialSkills.h"
#include "battle/skills/TriggerSkillSystem.h"
#include "runtime/QKAudioManager.h"
#include "tables/Random.h"

namespace plorx {

Ref<Skill> Skill::createSkill(int skillId, int level, bool isChild) {
  return make<Skill>(SkillData::create(skillId, level, isChild));
}

Skill::Skill(Ref<const SkillData> shared)
    : row(std::move(shared)),
      jiNengId(row->jiNengId),
      lengQueShiJian(row->lengQueShiJian),
      time1(row->time1),
      stateProb(row->stateProb),
      m_special(specialSkill(row->m_commSkillId)) {
  for (const FuJiaZhuangTaiData& state : row->m_stateDataTable) {
    // Kept in the order of the row's table, since stateTime() finds a time by its index there.
    m_stateTimes.push_back(state.statusTime);
  }
  if (row->childSkill) childSkill = make<Skill>(row->childSkill);
}

Skill::~Skill() {
  if (m_triggers) m_triggers->cleanObserver();
}

void Skill::setOwnerObject(FightObject* owner) {
  if (!owner) return;
  m_owner = owner;
  if (childSkill) childSkill->setOwnerObject(owner);
}

void Skill::initTriggerSkillSystem() {
  // A second call makes no second system, and without an owner none is made.
  if (row->zhuBeiDongBiaoShi == kKindTrigger && m_owner && !m_triggers) {
    m_triggers = make<TriggerSkillSystem>(*this, *m_owner);
  }
  if (childSkill) childSkill->initTriggerSkillSystem();
}

void Skill::removeTriggerSkillSystem() {
  if (m_triggers) m_triggers->cleanObserver();
  m_triggers = nullptr;
  if (childSkill) childSkill->removeTriggerSkillSystem();
}

// Also true when only a child, at whatever depth, has the trigger.
bool Skill::isTriggerSkill(int trigger) const {
  return row->jiNengTriggerType_1 == trigger || row->jiNengTriggerType_2 == trigger ||
         (childSkill && childSkill->isTriggerSkill(trigger));
}

// The step that passes the end counts whole; after it nothing moves the counter, not even a drain.
void Skill::lengQue(double seconds) {
  if (time1 <= lengQueShiJian) setSkillTime(time1 + seconds * 1000);
}

double Skill::recoveryActiveSkillPercent(double share) {
  if (FightLogicManager::getInstance().levelType == fight_type_guideStart) return 0;
  lengQue(share);
  return share * lengQueShiJian;
}

void Skill::setLengQueShiJian(double speed) {
  if (speed <= 0 || row->isActiveSkills()) return;
  // Reckoned from the row's value, not the current one, so repeated changes don't pile up: 2500
  // turns 10000 into 10000 / 1.25 = 8000.
  lengQueShiJian = row->lengQueShiJian / (1 + speed / 10000);
}

double Skill::getSkillProgressPercentage() const {
  // A skill without cool-down counts as full, which also avoids dividing by zero.
  return lengQueShiJian > 0 ? time1 * 100 / lengQueShiJian : 100;
}

bool Skill::shiFangJiNeng(FightObject* attacker) {
  // Reset before any test, so a failed roll, a full summon limit or a lack of targets costs the
  // whole cool-down too.
  time1 = 0;
  if (!isReleaseSuccess() || !isCanSummonTarget(attacker)) {
    cleanSkillTargetArray();
    return false;
  }
  // Entrance skills go on even with nobody to aim at.
  if (xuanZeMuBiao(attacker).empty() && !isTriggerSkill(JNTT_ENTRANCE)) return false;
  // This child goes off in addition and its result is ignored, while the alternative below
  // replaces the skill and its result counts.
  if (hasChild(kChildWithParent)) childSkill->shiFangJiNeng(attacker);
  if (hasChild(kChildAlternative) && releasesAlternative(attacker)) {
    return childSkill->shiFangJiNeng(attacker);
  }
  return faDongGongJi(attacker);
}

bool Skill::releasesAlternative(FightObject* attacker) const {
  if (!attacker) return false;
  FightHero* hero = attacker->asHero();
  // The hero's permission is used up by being read; castsAlternatives() is asked only when there
  // was none.
  return (hero && std::exchange(hero->is_trigger_parallel_skills_once, false)) ||
         attacker->castsAlternatives();
}

bool Skill::faDongGongJi(FightObject* attacker) {
  // A new release may give rage again, and its hits count from 1.
  m_AttackTargetTimes = false;
  attackTimes = 1;
  if (!row->m_shifang_music.empty()) {
    QKAudioManager::sharedAudioManager().playeEffect(row->m_shifang_music);
  }
  if (attacker && row->hasAction()) {
    // An aura may go off before its caster has a figure.
    if (!attacker->armature) return false;
    if (row->isHarmful() && attacker->isHeroObject()) {
      attacker->armatureSetFlip(m_targeting.getTargetArrCenterX());
    }
    // Here only the movement begins; the call returns before the skill is through.
    return attacker->releaseSkillAnimation(*this);
  }
  if (row->isChildSkill) return false;
  beginAttackTarget(attacker);
  return true;
}

bool Skill::childSkillShiFang(FightObject* attacker, int depth) {
  Skill* child = childSkill.get();
  for (; child && depth > 1; --depth) child = child->childSkill.get();
  if (!child) return false;
  // Such a child is handed the targets of this skill, even at depth 2, less those that can no
  // longer be attacked.
  if (child->row->muBiaoZhengYing == kSideOfParent) {
    child->cleanSkillTargetArray();
    for (FightObject* target : getSkillTargetArray()) {
      if (target->getTargetIsCanAttack()) child->m_targeting.insertTarget(target);
    }
  }
  return child->shiFangJiNeng(attacker);
}

bool Skill::isReleaseSuccess() const { return probility(row->faDongJiLv); }

bool Skill::isCanSummonTarget(FightObject* attacker) const {
  // A limit of 2 lets the release pass while 0 or 1 summons stand. Zero or less means no limit,
  // and a release without attacker is not counted.
  return row->summonLimitNum <= 0 || !attacker ||
         FightLogicManager::getInstance().getTeamManager().getSummonerNumWithIdAndCamp(
             attacker->getObjectId(), attacker->getObjectCamp()) < row->summonLimitNum;
}

bool Skill::isHaveAttackTarget(FightObject* attacker) {
  if (isTriggerSkill(JNTT_ENTRANCE)) return true;
  const bool found = !xuanZeMuBiao(attacker).empty();
  cleanSkillTargetArray();
  return found;
}

void Skill::triggerEntrance() {
  // Opened before the release below, so that an entrance skill already finds them open.
  canTriggerSkill = canUseLimitOnce = true;
  resetQibaolinglongtaTargetPointArr();
  if (isTriggerSkill(JNTT_ENTRANCE)) shiFangJiNeng(m_owner);
}

bool Skill::canTriggerHpEqualZeroSkill(FightObject* owner) {
  return owner && m_special.atHpZero && m_special.atHpZero(*this, *owner);
}

void Skill::skillEnd(FightObject* attacker) {
  if (m_special.ended) m_special.ended(*this, attacker);
}

FightObject* Skill::firstTarget() const {
  return getSkillTargetArray().empty() ? nullptr : getSkillTargetArray().front();
}

void Skill::removeTargetCache() {
  cleanSkillTargetArray();
  if (childSkill) childSkill->cleanSkillTargetArray();
}

void Skill::setWeiYiTarget(FightObject* fighter) {
  // Without a target the fighter keeps the one it had.
  if (fighter && fighter->isHeroObject() && firstTarget()) fighter->weiYi_Target = firstTarget();
}

void Skill::setTouchTarget(Node* phantom) { m_TouchTarget = phantom; }

double Skill::getTreatmentSkillsAdditionRatio(FightObject* attacker, FightObject* target) const {
  FightHero* healer = attacker ? attacker->asHero() : nullptr;
  FightHero* healed = target ? target->asHero() : nullptr;
  return m_special.healBonus && healer && healed ? m_special.healBonus(*healer, *healed) : 0;
}

void Skill::setStateProb(double change) {
  stateProb += change;
  // An alternative child may go off in this skill's place, so it gets the same change.
  if (hasChild(kChildAlternative)) childSkill->setStateProb(change);
}

void Skill::setZhuangTaiTimeIncremental(int dataType, double value) {
  // Type 0 adds the value as it is, others take it in ten-thousandths of the present time: 2500
  // turns 4000 into 5000, and a second time into 6250.
  for (double& time : m_stateTimes) time += dataType == 0 ? value : time * value / 10000;
}

double Skill::stateTime(const FuJiaZhuangTaiData& state) const {
  for (size_t i = 0; i < m_stateTimes.size(); ++i) {
    // Compares addresses, not contents: the caller must pass the row's own entry, as a copy would
    // get the unchanged time.
    if (&row->m_stateDataTable[i] == &state) return m_stateTimes[i];
  }
  return state.statusTime;  // a child's
}

}  // namespace plorx
