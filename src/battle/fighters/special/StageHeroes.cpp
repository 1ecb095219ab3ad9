/*
 * Gives the figures that belong to a stage their behaviour: a wall that breaks down through three
 * forms, fighters that blow up as they die, and the tutorial's giant. Each hit on the wall ends in
 * finishHeroDamage, which either moves it to the next form or lets it flinch, and m_wallState then
 * picks the movements. For the exploding ones a frame event of the death calls skillDeathBlew,
 * which strikes with a skill through blowUpWith.
 */
#include "battle/fighters/special/StageHeroes.h"

#include "battle/effects/SkillAnimHelper.h"
#include "battle/skills/Skill.h"
#include "runtime/QKAudioManager.h"

namespace plorx {

namespace {

// The share of its HP from which each of the wall's three forms reaches down.
constexpr double kWallTops[] = {1, 0.5, 0.2};
// It flinches when a hit takes it across one of these steps below the top.
constexpr double kFlinchStep = 0.03;

}  // namespace

// --- the wall ---

void HeroWall::addHPSprite() {
  // A wall that comes in already below half breaks at once, without waiting for a hit.
  if (m_wallState == 1 && health().getHpPercentageFloat() < kWallTops[1]) crumble();
}

bool HeroWall::setAnimation(std::string_view name, int) {
  if (name.empty() || name == "victory") return false;
  std::string movement(name);
  if (name == "wait" || name == "hurt") movement += std::to_string(m_wallState);
  if (name == "change" && m_wallState > 1) movement = m_wallState == 2 ? "change2" : "";
  if (name == "death") stopCrumbling();
  FightHero::setAnimation(movement);
  return true;
}

void HeroWall::finishHeroDamage(const Hit& hit) {
  FightHero::finishHeroDamage(hit);
  if (getHp() <= 0) return;
  const double left = health().getHpPercentageFloat();
  // Exactly half is still the first form, but exactly a fifth is already the third. A hit moves it
  // one form at most: from 0.6 to 0.1 it goes to the second, and the next hit brings the third.
  if ((m_wallState == 1 && left < kWallTops[1]) || (m_wallState == 2 && left <= kWallTops[2])) {
    crumble();
  } else {
    checkHurt(hit.hurt);
  }
}

void HeroWall::crumble() {
  // It may still be at the change before.
  isKaPaiState(WallChangeState) ? void(setAnimation("change")) : changeState(WallChangeState);
  // Before the new sound, whose id would overwrite the old one and leave nothing to stop it by.
  stopCrumbling();
  m_soundId =
      QKAudioManager::sharedAudioManager().playeEffect("audio/effect/chengqiang1.mp3", true);
  // Counted last, so that a change played directly above still goes by the old form: at 2 it is
  // change2.
  ++m_wallState;
}

void HeroWall::checkHurt(double hurt) {
  if (isKaPaiState(WallChangeState)) return;
  const double limit = getObjectAttr(ENM_ATTR_HP), left = health().getHpPercentageFloat();
  // In the first form the marks are 0.97, 0.94 and so on. A hit from 0.98 to 0.95 crosses 0.97 and
  // it flinches, one from 0.96 to 0.95 crosses none.
  for (double mark = kWallTops[m_wallState - 1] - kFlinchStep; mark > left; mark -= kFlinchStep) {
    if (getHp() + hurt > mark * limit) return changeState(KaPaiShouGongJiState);
  }
}

void HeroWall::stopCrumbling() {
  if (const int sound = std::exchange(m_soundId, 0)) {
    QKAudioManager::sharedAudioManager().stopEffect(sound);
  }
}

void HeroWall::heroExitFight() {
  stopCrumbling();
  FightHero::heroExitFight();
}

// --- those that blow up ---

void ExplodingHero::specialFrameEvent(std::string_view event, int) {
  if (event == "death_attack_sa") skillDeathBlew();
}

void ExplodingHero::blowUpWith(int skillId) {
  currentSkill = getSkillById(skillId);
  if (!currentSkill) return;
  currentSkill->xuanZeMuBiao(this);
  currentSkill->beginAttackTarget(this, {}, true, kHitEffects);
}

void HeroBox::fightObjectReadyForFight(bool isAddObserver) {
  FightHero::fightObjectReadyForFight(isAddObserver);
  if (hasBackGroundAnim()) zhuBeiDongJiEffectById(getBoxType() * 10);
}

void HeroBox::initCurrentData() {
  FightHero::initCurrentData();
  xingZou = searchaTarget = false;
}

void HeroBox::skillDeathBlew() {
  if (hasBackGroundAnim()) SkillAnimHelper::delShouJiEffectBySeqId(getBoxType() * 10, this);
  const int type = getBoxType();
  // These three only open without a blow. For the others the type itself is the id of the skill.
  if (type == BOX_TREASURE || type == BOX_INIT || type == BOX_TIMING) {
    currentSkill = nullptr;
  } else {
    blowUpWith(type);
  }
}

void HeroCaiYunSummon::skillDeathBlew() { blowUpWith(SK_ZiBao); }

// --- the tutorial's giant ---

void HeroGuideXingTian::fightObjectReadyForFight(bool isAddObserver) {
  FightHero::fightObjectReadyForFight(isAddObserver);
  armature->setScale(1.3f);
}

void HeroGuideXingTian::initCurrentData() {
  FightHero::initCurrentData();
  hurt_anim = false;
}

}  // namespace plorx
