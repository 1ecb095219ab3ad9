/*
 * Settles what a hit, a heal or a death does to a fighter. A skill's blow goes through hurtSkills,
 * which sees to reflection, lifesteal and counters before it hands the damage to m_healthSystem.
 * finishHeroDamage takes the outcome, gives out rage and, at 0 HP, turns to hpBelowZero, where a
 * rescue skill may take over before he begins to die. Hit, dodge and recovery attributes count in
 * ten-thousandths.
 */
#include "battle/driver/FightLogicManager.h"
#include "battle/effects/SkillAnimHelper.h"
#include "battle/fighters/FightHero.h"
#include "battle/fighters/QKArmature.h"
#include "battle/fighters/SettlementFormula.h"
#include "battle/fighters/Shield.h"
#include "battle/fighters/Sway.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillSystem.h"
#include "battle/states/StateSystem.h"
#include "tables/Random.h"

namespace plorx {

// --- whether a hit lands ---

bool FightHero::getWhetherHit(FightObject& attacker) {
  if (imDodge || attacker.isMagicKeyObject()) return true;
  // Hit 9500 against dodge 1500 gives 0.8. From 1 upwards the hit lands without a draw.
  const double chance =
      (attacker.getObjectAttr(ENM_ATTR_HIT) - getObjectAttr(ENM_ATTR_DODGE)) / 10000;
  if (chance >= 1 || probility(chance)) return true;
  showCaption("shanbi");
  dispatchEvent(fighter_event::ATTACK_DODGED, {.attacker = &attacker});
  return false;
}

bool FightHero::getIsMianYi(int damageType, int priority) {
  // Spent by the very next test, before the flags are asked, so a hit that they would have refused
  // uses it up too.
  if (std::exchange(isNextNecessarilyMianYi, false)) {
    dispatchEvent(fighter_event::NECESSARILY_MIANYI_ATTACK);
    return true;
  }
  if (!getCanBeiGongJi(priority)) return true;
  const bool physical = damageType == kDamagePhysical;
  const double chance = physical ? wuLiMianYiProbability : faShuMianYiProbability;
  return (physical ? wuLiMianYi : faShuMianYi) && (chance >= 1 || probility(chance));
}

bool FightHero::getCanBeiGongJi(int priority) const {
  if (priority == kPriorityAlways) return true;
  // A priority outside these four leaves him unexposed, which getIsMianYi reports as immune.
  // kPriorityAlways has passed before, even at 0 HP.
  const bool exposed = (priority == kPriorityActive && beiZhuDongJi) ||
                       (priority == kPriorityPassive && beiBeiDongJi) ||
                       (priority == kPriorityCounter && beiFanJi) ||
                       (priority == kPriorityNormalAttack && beiPuGong);
  return exposed && getHp() > 0 && !isIgnoreHarmfulSkillChoose;
}

void FightHero::showMianYiPiaoZi(int damageType) {
  if (damageType != kDamagePhysical) return showCaption("mianyi");
  dispatchEvent(fighter_event::BE_BLOCK);
  showCaption("gedang");
}

void FightHero::showCaption(std::string_view caption) {
  if (!armature) return;
  battle().screen().captionsPiaoZi(*this, caption, isMyFriendCamp() ? "lan" : "hong",
                                   getPiaoZiPosition());
}

// --- damage ---

void FightHero::hurtSkills(Skill& skill, FightObject& attacker) {
  FightHero* const striker = attacker.asHero();
  const double reflected = getObjectAttr(ENM_ATTR_HURT_BACK);
  // Reflection is paid before this damage is reckoned, and through heroDamage instead of
  // hurtSkills, where the striker's own reflection would answer it. An attacker that is no hero
  // also gets no lifesteal, counter or rebound below.
  if (striker && reflected > 0) striker->heroDamage({.hurt = reflected, .attacker = this});

  const Damage damage = getDamageValue(*this, skill, attacker);
  if (striker && skill.row->vampire > 0) attackerVampire(skill, *striker, damage.base);
  const bool active = skill.row->zhuBeiDongBiaoShi == kKindActive;
  if (isPiXiu() && (active || skill.row->zhuBeiDongBiaoShi == kKindPassive)) dropCOINSAnim();

  if (striker && skill.row->shangHaiBiaoShi == kDamagePhysical) {
    dispatchEvent(fighter_event::FanJiTrigger, {.attacker = this, .target = striker});
  }
  // A rebound replaces the hit: it returns before sharedLifeHurt, so this fighter is spared. A hit
  // of 200 at 50 percent sends 100 to the striker, who is also entered as its attacker.
  if (striker && isReboundDamage) {
    return striker->heroDamage({damage.hurt * reboundDamagePercent / 100, striker, &skill, true});
  }

  // With an HP attribute of 1000, a hit of 200 makes him flinch by its weight alone; in PVP it
  // takes 500.
  const double heavy = getObjectAttr(ENM_ATTR_HP) * (battle().isPVPFight() ? 0.5 : 0.2);
  const bool flinches = skill.row->isPlayHurtAnim || (active && isKaPaiState(KaPaiDaiJiState)) ||
                        damage.hurt >= heavy;
  jolt(*this, attacker);
  m_healthSystem.sharedLifeHurt({damage.hurt, &attacker, &skill, flinches, damage.crit ? 1.5f : 1});
}

void FightHero::attackerVampire(const Skill& skill, FightHero& attacker, double baseDamage) {
  // His bullet may land after his death, which it does not undo.
  if (attacker.getTargetIsDie()) return;
  const double level = attacker.getObjectAttr(ENM_ATTR_BLOOD_SUCKING);
  // The level in the divisor is the victim's, so the first part shrinks against higher levels.
  // With 50 for the attribute, level 50 and nothing from the skill, the share is 50 / 200 = 0.25;
  // a base of 333 gives 83.25, rounded down to 83.
  const double share =
      level / (100 + level + m_hero_data->heroLevel) + skill.row->vampire_percentage / 10000;
  const double gain = std::floor(share * baseDamage);
  if (gain > 0) attacker.heroHp(gain, true);
}

void FightHero::dropCOINSAnim() {
  const Ref<QKArmature> coins = make<QKArmature>("jb_", getFootPoint());
  battle().gameLayer().addChildonBackground(coins, localZ() + 1);
  coins->setAnimation("hit", Armature::Loop::Once);
}

void FightHero::heroSpecialDamage(Hit hit, bool showImmune) {
  const Skill* skill = hit.skill;
  if (skill && skill->row->isHarmful() &&
      getIsMianYi(skill->row->shangHaiBiaoShi, skill->row->jiNengPriority)) {
    if (showImmune) showMianYiPiaoZi(skill->row->shangHaiBiaoShi);
    return;
  }
  hit.playHurt = false;
  heroDamage(hit);
}

void FightHero::finishHeroDamage(const Hit& hit) {
  if (hit.attacker) hit.attacker->combatShangHai += hit.hurt;
  // Flinching comes before the test of death, so that the state of dying can replace it.
  if (hit.playHurt) setBreakHurtanim();

  FightHero* const striker = hit.attacker ? hit.attacker->asHero() : nullptr;
  // Asking getTargetIsDie keeps a second blow on the dying from paying for and announcing the
  // death again. The killer's rage and HeroDie follow even when a rescue skill has taken over in
  // hpBelowZero.
  if (getHp() <= 0 && !getTargetIsDie() && !isKaPaiState(KaPaiSummonDisAppear)) {
    hpBelowZero();
    if (striker) striker->gainRage(killRecoveryPercent, true);
    dispatchEvent(fighter_event::HeroDie, {.dieHero = this});
    return;
  }
  if (hit.attacker && hit.attacker->getObjectCamp() != getObjectCamp()) {
    gainRage(hurtRecoveryPercent, false);
  }
  // While the mark stands on the skill, further targets of it bring no more rage. The cooling flag
  // is asked first, so the mark is not used up while the striker's rage cannot grow.
  if (striker && striker->zhuDongJiLengQue && hit.skill && !hit.skill->getAttackTargetTimes()) {
    hit.skill->setAttackTargetTimes(true);
    striker->gainRage(attackRecoveryPercent, false);
  }
  dispatchEvent(fighter_event::HeroHurtDamage, {.target = this});
}

void FightHero::gainRage(double share, bool showNumber) {
  if (zhuDongJiLengQue) recoveryActiveSkillPercent(share * m_zhuDongLengQueJiaCheng, showNumber);
}

void FightHero::setBreakHurtanim() {
  if (hurt_anim && !isFenShen) changeState(KaPaiShouGongJiState);
}

// --- healing ---

void FightHero::treatmentSkills(Skill& skill, FightObject& healer) {
  const double heal = getTreatmentValue(*this, skill, healer);
  heroHp(heal * (1 + skill.getTreatmentSkillsAdditionRatio(&healer, this)));
}

void FightHero::heroHpRecover() {
  const double limit = getObjectAttr(ENM_ATTR_HP);
  // A limit of 1000 and a recovery attribute of 500 give 50 + 80 = 130. The 8 percent come even
  // when the attribute is 0.
  heroHp(limit * getObjectAttr(ENM_ATTR_HP_RECOVER) / 10000 + limit * 0.08);
}

void FightHero::heroZhuDongJiLengQueRecover() {
  // Between two waves the battle lets no rage grow, so only the fighter's states are asked.
  if (!getStateSystem().getCardStateData().STATE_ACTIVE_SKILLS_COOLING) return;
  const double share =
      interludeRecoveryPercent * (1 + getObjectAttr(ENM_ATTR_ANGRY_RECOVER) / 10000);
  recoveryActiveSkillPercent(share * m_zhuDongLengQueJiaCheng, true, true);
}

// --- shields and elements ---

void FightHero::addShield(FuJiaZhuangTai* state, double hp, int effectId) {
  removeShield();
  m_shield = make<Shield>(hp, state, effectId);
  addChild(m_shield, 100);
  m_shield->addShieldSprite();
}

void FightHero::removeShield() {
  // The field is emptied first, so getHuDunHp already says -1 while the sprite goes; the local Ref
  // holds the shield until the call is over.
  if (const Ref<Shield> shield = std::exchange(m_shield, nullptr)) shield->removeShieldSprite();
}

double FightHero::getHuDunHp() const { return m_shield ? m_shield->getHp() : -1; }

double FightHero::getWuXingJiaCheng() const {
  const int element = m_hero_data->wuXing;
  if (element < 1 || element > kLastElement) return 0;
  // The elements' attributes are read as a row: element 1 is ENM_ATTR_METAL_HURT_ADD itself, 3 is
  // two places on. getWuXingJianYi counts the same way but tests no range, so its caller must
  // bring an element from 1 on.
  return getObjectAttr(ENM_ATTR_METAL_HURT_ADD + element - 1);
}

double FightHero::getWuXingJianYi(int element) const {
  return getObjectAttr(ENM_ATTR_METAL_HURT_SUB + element - 1);
}

// --- death, revival, summons ---

bool FightHero::getTargetIsDie() const {
  return dieAndStay || isKaPaiState(KaPaiJiJiangSiWangState) || isKaPaiState(KaPaiSiWangState);
}

bool FightHero::hasSelfRevival() const {
  return getStateSystem().getStateByStateId(SK_SanShengJue_FuHuo) ||
         getStateSystem().getStateByStateId(SK_LiDaiTaoJiang);
}

bool FightHero::getTargetIsDieForJieSuan() const { return getTargetIsDie() && !hasSelfRevival(); }

bool FightHero::canRaisedWhenDies() const {
  return !m_isDieInPreRound && !m_hero_data->death_hide && !hasSelfRevival();
}

void FightHero::hpBelowZero() {
  if (getTargetIsDie()) return;
  getStateSystem().kaPaiDieRemoveAllStatus();
  if (!checkTriggerHeroDieSkill()) beginDying();
}

bool FightHero::checkTriggerHeroDieSkill() {
  Skill* const rescue = getSkillSystem().checkTriggerHeroHpEqualZero();
  if (!rescue) return false;
  // He is set waiting before the skill is released. If the release fails, hpBelowZero goes on to
  // beginDying, which moves him out of this state.
  changeState(KaPaiSpecialWaitState);
  return rescue->shiFangJiNeng(this);
}

void FightHero::kaPaiFuHuoAnim(bool showEffect) {
  changeState(KaPaiFuHuoZhongState);
  if (showEffect) zhuBeiDongJiEffectById(EFFECT_ID_FUHUO);
}

void FightHero::EnterWanShouWuJiang() {
  isIgnoreHelpfulSkillChoose = isIgnoreHarmfulSkillChoose = true;
  // 1 HP keeps him off the test of death, while the flag for harmful skills makes getCanBeiGongJi
  // refuse every priority but kPriorityAlways.
  setHp(1);
  m_healthSystem.updateHpProgress();
  const ActionRef pulse =
      action::repeatForever(action::sequence({action::fadeTo(1, 178), action::fadeTo(1, 229)}));
  pulse->setTag(SK_WanShouWuJiang);
  armature->runAction(pulse);
  startDaiJi();
}

void FightHero::ExitWanShouWuJiang() {
  isIgnoreHelpfulSkillChoose = isIgnoreHarmfulSkillChoose = false;
  armature->stopActionByTag(SK_WanShouWuJiang);
  // The pulse may have stopped at a shade in between, so full opacity is set by hand. Then 0 HP
  // and hpBelowZero lead him the usual way of death, where a rescue skill may still step in.
  armature->setOpacity(255);
  setHp(0);
  m_healthSystem.updateHpProgress();
  hpBelowZero();
}

void FightHero::kaPaiSummonAnim(double seconds) {
  m_stateMachine.summonSeconds = seconds;
  changeState(KaPaiSummonAppear);
}

}  // namespace plorx
