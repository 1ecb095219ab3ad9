/*
 * Holds what heroes and treasures share as fighters. Each object owns a skill system and a state
 * system, and most calls about skills or states are passed on to them. getCurrentData combines a
 * fresh start, the added states and the playing skill into the permissions that others read, so it
 * has to run again after any of these change. Places on the figure are converted to the object's
 * own space, and effects that follow the figure are kept in a list and moved together.
 */
#include "battle/fighters/FightObject.h"

#include <algorithm>

#include "battle/driver/FightLogicManager.h"
#include "battle/effects/SkillAnim.h"
#include "battle/fighters/FightHero.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillSystem.h"
#include "battle/states/StateSystem.h"
#include "engine/scene/Director.h"
#include "runtime/Bounded.h"
#include "tables/Random.h"

namespace plorx {

// Both systems receive the object while its derived part is not yet built, so their constructors
// must not rely on overrides or on fields of a derived class. The armature is null until
// initArmature.
FightObject::FightObject(ObjectType type, int id, Camp camp, std::string armatureName)
    : m_type(type),
      m_id(id),
      m_camp(camp),
      m_armatureName(std::move(armatureName)),
      m_skillSystem(std::make_unique<SkillSystem>(*this)),
      m_stateSystem(std::make_unique<StateSystem>(*this)) {}

// Defaulted here and not in the header, where the two systems are only declared: unique_ptr needs
// the complete types to delete them.
FightObject::~FightObject() = default;

FightLogicManager& FightObject::battle() { return FightLogicManager::getInstance(); }

FightHero* FightObject::asHero() {
  // The cast is unchecked and rests on the type given to the constructor: only a FightHero may be
  // made with OBJECT_HERO.
  return isHeroObject() ? static_cast<FightHero*>(this) : nullptr;
}

const FightHero* FightObject::asHero() const {
  return isHeroObject() ? static_cast<const FightHero*>(this) : nullptr;
}

// Clears what an earlier appearance has left. The qualified name keeps to this class's version, so
// an override of leaveGameLayer is not run while the object is being readied.
void FightObject::fightObjectReadyForFight(bool) { FightObject::leaveGameLayer(); }

void FightObject::leaveGameLayer() {
  removeAllChildren();
  // The list holds references of its own, which would keep the effects alive after the children
  // are gone.
  m_bindingArmatureSpriteArr.clear();
}

void FightObject::initArmature() {
  // The resources come first, since the figure is made from the same name. Enemies are turned to
  // the left.
  battle().resources().LoadHeroArmatureAndEffectWithName(m_armatureName);
  armature = make<ShaderArmature>(m_armatureName);
  armature->face(!isMyFriendCamp());
  addChild(armature);
}

// --- skills ---

Skill* FightObject::getSkillById(int id) const { return m_skillSystem->getSkillById(id); }

Skill* FightObject::getZhuDongJi() const { return m_skillSystem->getZhuDongJi(); }

void FightObject::updateFreeSkill() { m_skillSystem->updateFreeSkill(); }

void FightObject::triggerSkill4() { m_skillSystem->triggerSkill4(); }

void FightObject::removeSkillTargetCache() { m_skillSystem->removeSkillTargetCache(); }

void FightObject::puGongGongJiSuDu() {
  m_skillSystem->attackAddSppeed(getObjectAttr(ENM_ATTR_ATK_SPEED));
}

void FightObject::recoveryActiveSkillPercent(double share, bool showText, bool transition) {
  // Skill speed counts in ten-thousandths: 2500 makes a factor of 1.25, so a share of 0.2 charges
  // 0.25. In a transition the share is taken as it is.
  const double factor = transition ? 1 : 1 + getObjectAttr(ENM_ATTR_SKILL_SPEED) / 10000;
  const auto gain = bounded(m_skillSystem->recoveryActiveSkillPercent(factor * share));
  // Enemies are charged too; only the text and the bar are left out for them.
  if (!isMyFriendCamp()) return;
  if (showText && gain > 0) {
    const Vec2 middle = getObjectPosition();
    battle().screen().piaoZi(*this, std::to_string(gain), "jin", middle + Vec2{0, 50},
                             middle + Vec2{0, 100}, 1);
  }
  if (!getZhuDongJi()) return;
  // The bar waits for the next tick, by which time the fighter may have left the stage.
  nexttick(*this, [this] {
    if (onStage()) zhuDongSkillUpdateNuQi();
  });
}

bool FightObject::skillIsBaoJi(FightObject& attacker) const {
  // With 3000 against 1000 the chance is (3000 - 1000) / 10000 = 0.2.
  const double chance =
      (attacker.getObjectAttr(ENM_ATTR_DOUBLE) - getObjectAttr(ENM_ATTR_ANTI_DOUBLE)) / 10000;
  // probility stands last so that a certain critical hit takes no draw. A chance of zero or less
  // still goes through it.
  const bool crit = chance >= 1 || attacker.isNecessarilyCrit || attacker.isNextNecessarilyCrit ||
                    probility(chance);
  // Any critical hit uses up the promise for the next one, even if it came by chance.
  if (crit) attacker.isNextNecessarilyCrit = false;
  return crit;
}

// --- added states ---

void FightObject::addState(int stateId, FightObject* attacker, Skill& skill,
                           std::function<void()> afterState) {
  // For an immune target a harmful skill's state is dropped, and afterState is not called.
  if (skill.row->isHarmful() && isNegativeStateMianYi) return;
  m_stateSystem->addState(stateId, attacker, &skill, std::move(afterState));
}

void FightObject::objectForceRemoveAllStatus() { m_stateSystem->kaPaiForceRemoveAllStatus(); }

void FightObject::objectGuoChangRemoveAllStatus() {
  m_stateSystem->objectGuoChangRemoveAllStatus();
}

// Starts from what resetCurrentData grants and narrows it. Permissions are joined with &=, so any
// one source can withdraw them; immunities and hindrances with |=, so one source is enough. The
// old values are kept for afterUpdateCurrentState, which has to come last to compare them with the
// finished result.
void FightObject::getCurrentData() {
  const Permissions before = *this;
  resetCurrentData();

  const CardStateData& states = m_stateSystem->getCardStateData();
  // A skill that ignores attacks takes away being hit by active skills, passive skills and normal
  // attacks. The row has no digit for being hit by a counter, so beiFanJi depends on the states
  // alone.
  const PermissionRow release =
      m_skillSystem->ignoresAttacks() ? SkillReleaseIgnoreAttackState : SkillReleaseNormalState;
  wait_anim &= states.STATE_Wait_ANIM;
  hurt_anim &= states.STATE_Hurt_ANIM;
  imRepel |= states.STATE_ImRepel;
  imDodge |= states.STATE_ImDodge;
  // Needs the finished imRepel: who cannot be pushed does not walk either, whatever the states
  // allow.
  xingZou &= !imRepel && states.STATE_MOVE_ANIM;
  zhuDongJiLengQue &= states.STATE_ACTIVE_SKILLS_COOLING;
  beiDongJiLengQue &= states.STATE_PASSIVE_COOLING;
  puGongLengQue &= states.STATE_GENERAL_ATTACK_COOLING;
  zhuDongJi &= states.STATE_RELEASE_INITIATIVE_ATTACK && release[KaPaiZhuDongJiNeng];
  beiDongJi &= states.STATE_RELEASE_PASSIVE_ATTACK && release[KaPaiBeiDongJiNeng];
  puGong &= states.STATE_RELEASE_GENERAL_ATTACK && release[KaPaiPuGong];
  fanji &= states.STATE_RELEASE_FanJi && release[KaPaiFanJi];
  beiZhuDongJi &= states.STATE_BE_ACTIVE_ATTACK && release[KaPaiBeiZhuDongJi];
  beiBeiDongJi &= states.STATE_PASSIVE_ATTACK && release[KaPaiBeiBeiDongJi];
  beiPuGong &= states.STATE_BE_GENERAL_ATTACK && release[KaPaiBeiPuGong];
  beiFanJi &= states.STATE_BE_FanJi;
  wuLiMianYi |= states.STATE_Immune_Physical_Damage;
  faShuMianYi |= states.STATE_Immune_Spell_Damage;
  isNegativeStateMianYi |= states.STATE_Immune_NegativeState;
  // The two probabilities are set, not joined: what the reset left in them is replaced by the
  // states' values.
  wuLiMianYiProbability = states.STATE_Immune_Physical_Damage_Probability;
  faShuMianYiProbability = states.STATE_Immune_Spell_Damage_Probability;
  // Worked out last from the seven flags above; one of them is enough to allow movement.
  dongHua = wait_anim || hurt_anim || xingZou || zhuDongJi || beiDongJi || fanji || puGong;

  afterUpdateCurrentState(before);
}

// --- places ---

Vec2 FightObject::ownPoint(Vec2 (ShaderArmature::*point)() const) const {
  return armature ? convertToNodeSpace((*armature.*point)()) : Vec2{};
}

Vec2 FightObject::getArmatureAttackPosition() const {
  return ownPoint(&ShaderArmature::getArmatureAttackPosition);
}

Vec2 FightObject::getArmatureShadowPosition() const {
  return ownPoint(&ShaderArmature::getArmatureShadowPosition);
}

Vec2 FightObject::getArmatureHeadPosition() const {
  return ownPoint(&ShaderArmature::getArmatureHeadPosition);
}

Vec2 FightObject::getArmatureOverHeadPosition() const {
  // Without a figure there is no height to ask for, so the answer is the origin, as in ownPoint.
  if (!armature) return {};
  return getArmatureHeadPosition() + Vec2{0, armature->getArmatureOverHeadHeight() / 2};
}

Vec2 FightObject::getShouJiEffectPosition(int part) const {
  // Off the map the effect is placed far below the object. An unknown part gives the origin.
  if (!parent()) return {0, -1000};
  switch (part) {
    case 1:
      return getArmatureAttackPosition();
    case 2:
      return getArmatureShadowPosition();
    case 3:
      return getArmatureOverHeadPosition();
    case 4:
      return getArmatureHeadPosition();
    case 5:
      return armature ? armature->position() : Vec2{};
    default:
      return {};
  }
}

std::function<Vec2()> FightObject::bonePoint(const std::string& bone) const {
  return [this, &bone] {
    // Looked up at each call of the returned function, so the point follows the moving figure. If
    // the bone is not found or the object has no parent, its middle serves instead.
    const std::optional<Vec2> world = armature->bonePosition(bone);
    return world && parent() ? parent()->convertToNodeSpace(*world) : getObjectPosition();
  };
}

void FightObject::armatureSetFlip(float x) {
  if (x < 0 || !armature) return;
  const float ahead = x - getObjectPosition().x;
  // Within 10 of its middle the fighter keeps its direction, so that it does not turn to and fro
  // over somebody close: at 200, a point at 205 changes nothing, one at 185 turns it left.
  if (std::abs(ahead) > 10) armature->face(ahead < 0);
}

void FightObject::skillSelfWeiYi_hou() {
  if (armature) armature->setPosition({});
}

// --- effects that follow it ---

void FightObject::registerFollowArmatureSpriteAnim(SkillAnim& effect) {
  m_bindingArmatureSpriteArr.emplace_back(&effect);
}

void FightObject::deleteFollowArmatureSpriteAnim(SkillAnim& effect) {
  // Removes every entry of the effect, and does nothing if there is none.
  std::erase(m_bindingArmatureSpriteArr, &effect);
}

void FightObject::bindingArmatureSpriteFollow() {
  // The list must not change during this loop, so updatePosition may not register or delete a
  // following effect.
  for (const Ref<SkillAnim>& effect : m_bindingArmatureSpriteArr) effect->updatePosition();
}

void FightObject::dispatchEvent(std::string_view name, const FighterEvent& data) {
  Director::get().events().dispatch(name, data);
}

}  // namespace plorx
