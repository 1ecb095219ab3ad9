// How a skill that has gone off reaches its targets.

#include "battle/BattleScreen.h"
#include "battle/driver/FightLogicManager.h"
#include "battle/effects/BulletArmature.h"
#include "battle/effects/EffectRows.h"
#include "battle/effects/SkillAnimHelper.h"
#include "battle/fighters/FightHero.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillStage.h"
#include "battle/skills/SpecialSkills.h"
#include "battle/states/StateAttributeManager.h"
#include "battle/states/StateSystem.h"
#include "runtime/QKAudioManager.h"
#include "tables/Random.h"

namespace plorx {

// Returns false when the skill is blocked, finds no target or hits nobody without a bullet.
// Targets are chosen first, then the element, then the accompanying child starts, and only then
// does the skill's own hit go out.
bool Skill::beginAttackTarget(FightObject* attacker, const BulletStart& bulletStart,
                              bool canAddStatus, int skSteps) {
  FightLogicManager& battle = FightLogicManager::getInstance();
  if (row->isTuDunSkill && !battle.isCanTuDun) {
    if (FightHero* owner = m_owner ? m_owner->asHero() : nullptr) owner->tuDunFailCallback();
    return false;
  }
  if (row->isEveryTimeChooseTarget) xuanZeMuBiao(attacker);
  if (const FightHero* hero = attacker ? attacker->asHero() : nullptr) {
    skWuXing = hero->getHeroData().wuXing;
    // Drawn afresh at each call, so successive hits may differ in element. An attacker that is no
    // hero leaves skWuXing as it was.
    if (skWuXing == kAnyElement || m_special.randomElement) {
      skWuXing = BattleRandom::getInstance().between(1, kLastElement);
    }
  }
  // Started before the check for a target, so the child gets its chance even when the parent has
  // nobody to hit.
  if (hasChild(kChildWithParent)) {
    childSkill->beginAttackTarget(attacker, bulletStart, canAddStatus, skSteps);
  }
  if (!firstTarget()) return false;
  // Must precede deliver, which raises attackTimes; otherwise the first hit would no longer be
  // seen as number 1.
  if (attackTimes == 1 && row->use_vibrate == 1) battle.screen().vibrate();
  // Reached only with a target in hand, so a release that finds none leaves the flag alone.
  canUseLimitOnce = false;
  return deliver(attacker, row->bulletId, bulletStart, canAddStatus, skSteps);
}

// The entry for a hit that names its own bullet instead of the row's. It leaves the element, the
// vibration and canUseLimitOnce untouched. A kChildAtEffectHit child is cast in its own right,
// whereas a kChildWithParent child shares this hit's start and steps.
bool Skill::txArmatureAttackTarget(FightObject* attacker, int bullet,
                                   const BulletStart& bulletStart, bool canAddStatus, int skSteps) {
  if (row->isEveryTimeChooseTarget) xuanZeMuBiao(attacker);
  if (hasChild(kChildAtEffectHit)) childSkill->shiFangJiNeng(attacker);
  if (hasChild(kChildWithParent)) {
    childSkill->beginAttackTarget(attacker, bulletStart, canAddStatus, skSteps);
  }
  return firstTarget() && deliver(attacker, bullet, bulletStart, canAddStatus, skSteps);
}

void Skill::txArmatureAttackHostTarget(FightObject* attacker, FightObject* target, int skSteps) {
  if (attacker && target) attackTarget(attacker, *target, 0, true, skSteps);
}

// Carries out one hit, or one step of it. With a bullet, kHitEffects only shows the effects,
// kHitHurt only launches the bullet and kHitFull does both; the result is then true whatever the
// bullet meets. Without a bullet the targets are struck directly.
bool Skill::deliver(FightObject* attacker, int bullet, const BulletStart& bulletStart,
                    bool canAddStatus, int skSteps) {
  bool success = true;
  if (bullet > 0) {
    if (skSteps == kHitFull || skSteps == kHitEffects) displaySkillsEffects(attacker, nullptr);
    if (skSteps == kHitFull || skSteps == kHitHurt) {
      SkillStage::get().bullets.createBullet(bullet, attacker, bulletStart ? bulletStart() : Vec2{},
                                             canAddStatus, *this);
    }
  } else {
    success = attackNoBullet(attacker, canAddStatus, skSteps);
  }
  if (canAddStatus && skSteps != kHitEffects) m_targeting.releaseSacrifices();
  // Counted even if nobody was hit, so a skill with one target for each hit moves on to the next.
  ++attackTimes;
  return success;
}

FightObject* Skill::targetOfThisHit() const {
  const Targets& targets = getSkillTargetArray();
  // attackTimes counts from 1: the first hit takes index 0, and with three targets the fourth hit
  // gets null.
  const auto index = static_cast<size_t>(attackTimes - 1);
  return index < targets.size() ? targets[index] : nullptr;
}

bool Skill::attackNoBullet(FightObject* attacker, bool canAddStatus, int skSteps) {
  if (m_special.oneTargetEachHit) {
    FightObject* target = targetOfThisHit();
    if (!target || !canAttackTarget(*target)) return false;
    attackTarget(attacker, *target, 0, canAddStatus, skSteps);
    return true;
  }

  bool success = false;
  int count = 0;
  Targets touched;
  // Walks a copy, so that a change to the skill's own list during a hit cannot upset the loop.
  for (FightObject* target : Targets(getSkillTargetArray())) {
    if (m_special.touches) {
      if (!attacker || !m_special.touches(*this, *attacker, *target)) continue;
      // Noted before the test below, so a touched target leaves the list even when it cannot be
      // attacked. Removal waits until the loop is over.
      touched.push_back(target);
    }
    if (!canAttackTarget(*target)) continue;
    count = attackTarget(attacker, *target, count, canAddStatus, skSteps);
    success = true;
  }
  for (const FightObject* target : touched) removeSkillTarget(target);
  return success;
}

// A target that cannot normally be attacked is still accepted by skills aimed at the dead and by
// those triggered at zero HP or at a death.
bool Skill::canAttackTarget(FightObject& target) const {
  return target.getTargetIsCanAttack() || row->muBiaoCeLue == kTargetDead ||
         m_special.reachesTheDead || isTriggerSkill(JNTT_SELFHPZERO) ||
         isTriggerSkill(JNTT_FRIENDDIE_ONLY) || isTriggerSkill(JNTT_SELFDIE);
}

// Runs the part of a hit that skSteps asks for. The returned count numbers the targets whose
// effects were shown: it goes 0, 1, 2 over three targets, and steps without effects leave it
// unchanged.
int Skill::attackTarget(FightObject* attacker, FightObject& target, int count, bool canAddStatus,
                        int skSteps) {
  playHitSound();
  if (skSteps == kHitFull || skSteps == kHitEffects || skSteps == kHitStates) {
    displaySkillsEffects(attacker, &target, count++);
  }
  // isonlyShowattackEffect holds back the harm of a full hit only; a separate kHitHurt step still
  // does it.
  if ((skSteps == kHitFull && !row->isonlyShowattackEffect) || skSteps == kHitHurt) {
    hurtTarget(attacker, target, canAddStatus);
  } else if (skSteps == kHitStates) {
    // Kept in a member because kHitHp comes as a later call and does not repeat the test.
    // kHitStates therefore has to run before it.
    canHurt = checkAttackTarget(attacker, target);
    if (canHurt) onlyAddState(attacker, target, canAddStatus);
  } else if (skSteps == kHitHp && canHurt) {
    onlyHurtTarget(attacker, target);
  }
  return count;
}

void Skill::playHitSound() const {
  if (row->m_jizhong_music.empty()) return;
  QKAudioManager::sharedAudioManager().playeEffect(row->m_jizhong_music);
}

void Skill::hurtTarget(FightObject* attacker, FightObject& target, bool canAddStatus) {
  const bool reached = checkAttackTarget(attacker, target);
  if (reached && row->isHurtAfterState) {
    // The state that makes this call holds the skill.
    onlyAddState(attacker, target, canAddStatus,
                 [this, attacker, &target] { onlyHurtTarget(attacker, target); });
  } else if (reached) {
    onlyHurtTarget(attacker, target);
    onlyAddState(attacker, target, canAddStatus);
  }
  if (reached && hasChild(kChildAfterEachHit)) childSkillShiFang(attacker);
}

// Decides whether the hit counts. A dodge returns before any effect is played, while immunity
// shows its text and the hurt effect and then returns false. Helpful skills, targets that are no
// heroes and hits without an attacker skip both tests.
bool Skill::checkAttackTarget(FightObject* attacker, FightObject& target) {
  bool immune = false;
  if (FightHero* hero = target.asHero(); hero && attacker && row->isHarmful()) {
    if (row->changeHp && !row->isNecessarilyHit && !hero->getWhetherHit(*attacker)) return false;
    immune = hero->getIsMianYi(row->shangHaiBiaoShi, row->jiNengPriority);
    if (immune) hero->showMianYiPiaoZi(row->shangHaiBiaoShi);
  }
  SkillAnimHelper::addSkillAnimWithEffectSeqId(row->hurtEffecId, this, attacker, &target);
  return !immune;
}

void Skill::onlyHurtTarget(FightObject* attacker, FightObject& target) {
  FightHero* hero = target.asHero();
  if (!hero || !row->changeHp || !attacker) return;
  // A dead hero is passed over unless the skill aims at the dead.
  if (hero->getTargetIsDie() && row->muBiaoCeLue != kTargetDead) return;
  if (row->isHarmful()) {
    hero->hurtSkills(*this, *attacker);
  } else {
    hero->treatmentSkills(*this, *attacker);
  }
}

void Skill::onlyAddState(FightObject* attacker, FightObject& target, bool canAddStatus,
                         std::function<void()> afterState) {
  // An early return also drops afterState, so with isHurtAfterState the damage depends on a state
  // being laid.
  if (row->zhuangTaiId <= 0 || !canAddStatus || !probility(stateProb)) return;
  const bool conditionHolds =
      row->m_state_condition > 0
          ? isAchieveAddStateConditions(row->m_state_condition, attacker, target)
          : !target.isWall();
  if (!conditionHolds || !canAttackTarget(target)) return;
  target.addState(getStateIdInVec(row->stateListVec), attacker, *this, std::move(afterState));
}

void Skill::renewAura(FightObject& target) {
  if (row->zhuBeiDongBiaoShi != kKindAura || row->muBiaoCeLue != kTargetAll || !m_owner) return;
  const bool ally = m_owner->getObjectCamp() == target.getObjectCamp();
  // The sides must match: an aura for its own side skips an enemy, and one for the other side
  // skips an ally. hasStateOf below keeps it from being laid twice.
  if (ally != (row->muBiaoZhengYing == kSideOwn) || !getCanTriggerSkill()) return;
  if (!target.getStateSystem().hasStateOf(*this)) onlyAddState(m_owner, target, true);
}

void Skill::displaySkillsEffects(FightObject* attacker, FightObject* target, int count) {
  for (const int effect : row->jiNengEffectVec) {
    SkillAnimHelper::addSkillAnimWithEffectId(effect, this, attacker, target, count);
  }
  if (m_special.cast) m_special.cast(*this, attacker, target, count);
}

void Skill::displaySummonKaPaiSkillsEffects(FightObject* summon) {
  for (const int effect : row->jiNengEffectVec) {
    if (EffectRows::getInstance().effect(effect).target != kPlaceOnSummon) continue;
    SkillAnimHelper::addSkillAnimInHeroWithEffectId(effect, summon);
  }
}

bool Skill::bulletTouchTargetCallBack(FightObject* attacker, FightObject* target,
                                      BulletArmature* bullet) {
  if (!target || !target->getTargetIsCanAttack()) return false;
  if (!hasChild(kChildAtBulletArrival)) return true;
  // The child is released before the bullet is looked at, so it goes off even when bullet is null.
  // Only then does the bullet chase on for the child.
  if (!childSkillShiFang(attacker) || !bullet) return false;
  bullet->bulletChase(*childSkill);
  return true;
}

}  // namespace plorx
