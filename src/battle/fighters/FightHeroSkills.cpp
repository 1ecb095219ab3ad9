/*
 * Takes a hero's skill from being chosen to its movement, and does what skills ask of their
 * caster. setFreeSkill compares the urgency, then either casts through skillShiFang or hands an
 * active skill to the game layer for its close-up. releaseSkillAnimation starts the movement and
 * records it in currentSkill, through which the frame events act later. The prelude of an active
 * skill is opened and closed in pairs, kept by m_isActiveSkillsRelease. The charge bar is shown
 * only for the player's heroes that are not summoned.
 */
#include <algorithm>

#include "battle/driver/FightLogicManager.h"
#include "battle/effects/SkillAnimHelper.h"
#include "battle/fighters/FightHero.h"
#include "battle/fighters/HeroFactory.h"
#include "battle/fighters/Sway.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillSystem.h"
#include "tables/Random.h"

namespace plorx {

namespace {

KaPaiState attackState(int priority) {
  switch (priority) {
    case kPriorityActive:
      return KaPaiZhuDongJiNengGongJi;
    case kPriorityCounter:
      return KaPaiFanJiGongJiState;
    case kPriorityNormalAttack:
      return KaPaiPuTongGongJiState;
    default:
      return KaPaiBeiDongJiNengGongJi;
  }
}

// An attack is broken off only for a more urgent one.
bool mayInterrupt(KaPaiState state, int priority) {
  // Lower numbers are more urgent, and an equal one does not interrupt: an active skill cannot
  // break off another active skill. Where several priorities share the passive state, the first
  // match, the most urgent of them, decides.
  for (int playing = kPriorityActive; playing <= kPriorityNormalAttack; ++playing) {
    if (state == attackState(playing)) return priority < playing;
  }
  // Outside the attack states there is nothing to protect here; releaseSkillAnimation still asks
  // the state machine.
  return true;
}

// In a defence, those who stand before the wall wait behind a shield until they can strike.
bool standsBeforeWall(const FightHero& hero) {
  return FightLogicManager::getInstance().levelType == fight_type_huodong1 &&
         hero.getHeroData().hd1_positon != 1;
}

bool isInMyDistance(const FightHero& hero) {
  const Fighters& enemies = FightLogicManager::getInstance().getTeamManager().getEnemyTeam(hero);
  // The range is worked out for each enemy anew. Squares are compared to spare the root; an empty
  // team gives false.
  return std::ranges::any_of(enemies, [&](const FightHero* enemy) {
    const double range = hero.getSearchAttackRange(*enemy);
    return hero.footDistanceSquared(*enemy) <= range * range;
  });
}

bool whetherEnterScreen(const FightHero& hero) {
  const float x = FightLogicManager::getInstance().gameLayer().toWindow(hero.getFootPoint()).x;
  // The whole width must be inside: a figure 100 wide needs x from 50 to the window's width less
  // 50.
  return x >= hero.m_armature_width / 2 && x <= kWorldSize.width - hero.m_armature_width / 2;
}

}  // namespace

// --- letting a skill go ---

void FightHero::setFreeSkill(Skill& skill) {
  // Set before the check of urgency, so a skill that is refused below has its time reset as well.
  skill.setSkillTime(0);
  if (!mayInterrupt(m_stateMachine.current(), skill.row->jiNengPriority)) return;
  if (skill.row->isActiveSkills()) {
    zhuDongSkillUpdateNuQi();
    GameLayer& layer = battle().gameLayer();
    // With close-ups the layer takes the skill over, and skillShiFang is not called from here.
    if (isMyFriendCamp() && layer.hasCloseUps()) return layer.runActiveSkillAni(*this, skill);
  }
  skillShiFang(skill);
}

void FightHero::skillShiFang(Skill& skill) { skill.shiFangJiNeng(this); }

bool FightHero::shiFangZhuDongJi() { return getSkillSystem().shiFangZhuDongJi(); }

bool FightHero::releaseSkillAnimation(Skill& skill) {
  const KaPaiState state = attackState(skill.row->jiNengPriority);
  // The order matters: setAnimation already changes what is playing, so it is tried only once the
  // state machine agrees. On either refusal the prelude is closed, or the hero would stay
  // enlarged.
  if (!m_stateMachine.mayEnter(state) ||
      !setAnimation(skill.row->jiNengDongZuoMing, skill.row->jiNengPriority)) {
    endActiveSkillsPrelude();
    return false;
  }
  changeState(state);
  currentSkill = &skill;
  getSkillSystem().setCardStateData(skill.row->m_release_state);
  return true;
}

bool FightHero::canFreeSkillHuodong1Check(Skill* skill) {
  if (!standsBeforeWall(*this)) return true;
  // A null skill cannot open the way; it only leads on to the shield below. Skills with a distance
  // limit need an enemy in range, the others only that the hero is fully on the screen.
  if (skill &&
      (skill->row->attack_distance_limit ? isInMyDistance(*this) : whetherEnterScreen(*this))) {
    removeHuodong1DunPai();
    return true;
  }
  // Asked again and again while the hero waits, so the tag is looked up first to keep a second
  // shield from being added.
  if (isMyFriendCamp() && !getChildByTag(EFFECT_ID_DUNPAI)) {
    zhuBeiDongJiEffectById(EFFECT_ID_DUNPAI);
  }
  return false;
}

void FightHero::removeHuodong1DunPai() {
  if (isMyFriendCamp() && standsBeforeWall(*this)) {
    SkillAnimHelper::delShouJiEffectById(EFFECT_ID_DUNPAI, this);
  }
}

// --- rage ---

bool FightHero::allowReleaseZhuDongJi(Skill& skill) {
  // The search for a target stands last because it may take a random draw; a hero who may not cast
  // takes none.
  return zhuDongJi && !isIgnoreHarmfulSkillChoose && skill.isHaveAttackTarget(this);
}

double FightHero::getActiveSkillProgressPercentage() const {
  const Skill* active = getZhuDongJi();
  return active ? active->getSkillProgressPercentage() : 0;
}

void FightHero::zhuDongSkillUpdateNuQi() {
  Skill* const active = getZhuDongJi();
  if (!active || !isMyFriendCamp() || isSummonObject()) return;
  const double percent = active->getSkillProgressPercentage();
  // Looking for a target may draw, so it is done whether or not anybody shows the bar.
  const bool allowed = percent >= 100 && allowReleaseZhuDongJi(*active);
  // Below 100 percent the target is not looked for: at 80 the bar is shown with allowed false.
  battle().screen().setLengQueShiJian(*this, percent, allowed);
}

void FightHero::zhuDongSkillLengQue(double parameter, int dataType) {
  Skill* const active = getZhuDongJi();
  if (!active) return;
  // For type 1 the parameter is a share of the cooldown, else it is the amount itself. With a
  // cooldown of 20000 and a parameter of 0.25 that makes 20000 / 1000 * 0.25 = 5.
  active->lengQue(dataType == 1 ? active->getLengQueShiJian() / 1000 * parameter : parameter);
  const double percent = active->getSkillProgressPercentage();
  // Asked for both sides and at any charge, unlike in zhuDongSkillUpdateNuQi. As it may draw,
  // moving it behind the test of the side would shift the random numbers that follow.
  const bool allowed = allowReleaseZhuDongJi(*active);
  if (isMyFriendCamp() && !isSummonObject()) {
    battle().screen().setLengQueShiJian(*this, percent, percent >= 100 && allowed);
  }
}

void FightHero::beginActiveSkillsPrelude() {
  if (!isMyFriendCamp() || m_isActiveSkillsRelease) return;
  battle().getTeamManager().kaPaifreeZhuDongJiBegin(*this);
  zhuBeiDongJiEffectById(EFFECT_ID_ZHUDONGJI);
  setScale(ActiveSkillsScaleValue);
  m_isActiveSkillsRelease = true;
}

void FightHero::endActiveSkillsPrelude() {
  // The flag is cleared as it is read, so a second call does nothing, and neither does a call for
  // an enemy, whose prelude is not opened.
  if (!std::exchange(m_isActiveSkillsRelease, false)) return;
  setScale(1);
  battle().getTeamManager().kaPaifreeZhuDongJiEnd(this);
}

// --- what skills ask of their caster ---

void FightHero::zhuBeiDongJiEffectById(int effectSeqId) {
  SkillAnimHelper::addSkillAnimInHeroWithEffectSeqId(effectSeqId, this);
}

// Gives null for a missing target, a treasure, one without a figure, or when either of the two is
// dead. It then also sends the caster back to idle, so callers need only return.
FightHero* FightHero::livingWeiYiTarget() {
  FightHero* const target = weiYi_Target ? weiYi_Target->asHero() : nullptr;
  if (target && target->armature && !target->getTargetIsDie() && !getTargetIsDie()) return target;
  startDaiJi();
  return nullptr;
}

void FightHero::skillSelfWeiYi_qian() {
  const FightHero* target = livingWeiYiTarget();
  if (!target) return;
  const Vec2 way = target->getFootPoint() - getFootPoint();
  const float own = armature->contentSize().width, other = target->armature->contentSize().width;
  // Stops the body on the near side of the target. With widths of 100 for its own and 80 for the
  // other, a target 200 to the right gives 200 - 36 - 50 = 114, one 200 to the left gives -200 +
  // 40 + 80 = -80. Only the figure moves, the hero's own position stays.
  const float aside = way.x > 0 ? -other * 0.45f - own * 0.5f : other * 0.5f + own * 0.8f;
  armature->setPosition(way + Vec2{aside, 0});
}

void FightHero::skillSelfWeiYi_hou() {
  land(*this);
  updateZorder();
}

void FightHero::skillZhaoYao(Skill& skill, const std::array<int, 3>& summonIds) {
  // The four draws are taken in a fixed order, side, x, y and id, even if the summoning then
  // fails. The place lies 51 to 150 to the right and 1 to 100 above or below, with x held at the
  // screen's right edge.
  BattleRandom& random = BattleRandom::getInstance();
  const int side = random.between(1, 2) == 1 ? -1 : 1;
  Vec2 place = getHeroShadowPositionToWorldSpace();
  place.x += static_cast<float>(50 + random.between(1, 100));
  place.y += static_cast<float>(side * random.between(1, 100));
  place.x = std::min(place.x, screenPoint(1, 0).x);
  const int id = summonIds[static_cast<size_t>(random.between(1, 3) - 1)];

  FightHero* const summoned = summon(id, *this, place);
  if (!summoned) return;
  summoned->armature->armatureFadeIn(1);
  skill.displaySummonKaPaiSkillsEffects(summoned);
}

void FightHero::tuDunFailCallback() {
  // Cleared first, so that skill events still coming from the broken movement find no skill and
  // are ignored.
  currentSkill = nullptr;
  zhuBeiDongJiEffectById(EFFECT_ID_DUNDI_FAIL);
  setBreakHurtanim();
}

}  // namespace plorx
