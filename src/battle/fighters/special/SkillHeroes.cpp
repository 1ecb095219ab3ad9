/*
 * Carries out the special skills of five fighters: fires that burn those inside, dashes, an
 * exchange of attributes, an attack that grows with lost HP, and a change between two stances.
 * Frame events come in by name through specialFrameEvent and start dashes and hits. A burn repeats
 * through keepBurning until the Exit method unschedules it, and a dash replaces the one before it
 * by a common tag. Where objectGuoChangRemoveAllStatus is overridden, the fighter first clears his
 * own flags, fires or schedules and then lets FightHero do the rest.
 */
#include "battle/fighters/special/SkillHeroes.h"

#include <algorithm>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/special/Burning.h"
#include "battle/scene/GameLayer.h"
#include "battle/states/StateSystem.h"

namespace plorx {

namespace {

constexpr std::string_view kBurn = "burn";
constexpr int kFirstFireWall = 902621, kFirstFireSource = 902934;

// Now, and once a second until kBurn is unscheduled.
void keepBurning(FightHero& hero, const std::function<void()>& burn) {
  // Copied, because the schedule outlives the reference that was passed in.
  const auto again = [burn](double) { burn(); };
  // Scheduled before the first burn, so that if this burn ends the skill, the Exit method finds
  // something to unschedule.
  hero.schedule(kBurn, again, 1);
  burn();
}

// A dash, after which the playing skill's movement goes on from that frame.
void dash(FightHero& hero, ActionRef move, int frame, std::function<void()> arrived = {}) {
  const auto goOn = [&hero, frame, arrived] {
    if (arrived) arrived();
    // Looked up on arrival, not at the start: if another movement has begun meanwhile, it is left
    // alone.
    const Skill* skill = hero.currentSkill;
    if (skill && hero.armature->currentMovement() == skill->row->jiNengDongZuoMing) {
      hero.playArmature(skill->row->jiNengDongZuoMing, frame);
    }
  };
  const ActionRef all = action::sequence({std::move(move), action::call(goOn)});
  all->setTag(SKILLMOVEACTIONTAG);
  // Two dashes at once would both move him. One that is stopped here never reaches goOn, so its
  // arrived is not called either.
  hero.stopActionByTag(SKILLMOVEACTIONTAG);
  hero.runAction(all);
}

}  // namespace

// --- LuYa ---

void HeroLuYa::EnterLiHuoZhiJing() {
  const ActionRef soon = action::sequence({action::delay(0.4), action::call([this] { kindle(); })});
  // Lets ExitLiHuoZhiJing stop the wait. Otherwise a skill ended within 0.4 seconds would still
  // kindle afterwards.
  soon->setTag(SK_LiHuoZhiJing);
  runAction(soon);
}

// The walls keep the boxes that they have now.
void HeroLuYa::kindle() {
  for (size_t i = 0; i < m_fireWallSpriteRect.size(); ++i) {
    const SkillEffect* wall = mapEffect(kFirstFireWall + static_cast<int>(i), getObjectCamp());
    if (wall) m_fireWallSpriteRect[i] = boxOnMap(*wall);
  }
  if (m_fireWallSpriteRect[0] || m_fireWallSpriteRect[1]) keepBurning(*this, [this] { burn(); });
}

void HeroLuYa::ExitLiHuoZhiJing() {
  stopActionByTag(SK_LiHuoZhiJing);
  unschedule(kBurn);
  m_fireWallSpriteRect = {};
}

// Who stands in both walls is hit once.
void HeroLuYa::burn() {
  Skill* const fire = childOf(*this, SK_LiHuoZhiJing);
  if (!fire || !battle().timeFlag) return;
  // Chosen once for both walls. Whoever is hit is erased from it, and so the second wall does not
  // find him.
  Targets unharmed = fire->xuanZeMuBiao(this);
  // Goes through a copy, since a hit may end the skill, and ExitLiHuoZhiJing empties the member
  // while this loop is running.
  for (const std::optional<Rect>& wall : std::array(m_fireWallSpriteRect)) {
    if (!wall) return;
    // Runs from the back: erase returns the place after the erased one, which has been tested
    // already, and the next step goes on before it.
    for (auto target = unharmed.end(); target != unharmed.begin();) {
      if (strikeIfInside(*this, *fire, **--target, *wall, 0.8f)) target = unharmed.erase(target);
    }
  }
}

void HeroLuYa::specialFrameEvent(std::string_view event, int) {
  if (event == "attack_target_release") grabTargetToFrontOfMe();
}

void HeroLuYa::grabTargetToFrontOfMe() {
  FightObject* const first = currentSkill->firstTarget();
  FightHero* const target = first ? first->asHero() : nullptr;
  if (!target || !target->armature) return;
  target->setThisVisible(true);
  target->armature->armatureFadeIn(0.3);
  // A quarter of his own width and half of the target's: with 200 and 120 the target is set 50 +
  // 60 = 110 points in front of him.
  const float gap = 0.25f * m_armature_width + 0.5f * target->armature->getBoundingBox().width;
  // A wall is shown and faded in like the others, but never moved.
  if (target->isWall()) return;
  Vec2 from = position();
  // Behind his guild's wall he pulls nobody onto it, only to its foot.
  if (const FightHero* wall = battle().wall; wall && !wall->isMyFriendCamp()) {
    from.x = std::min(from.x, wall->getFootPoint().x);
  }
  target->setPosition(from + Vec2{armatureIsFlip() ? -gap : gap, 0});
}

void HeroLuYa::objectGuoChangRemoveAllStatus() {
  ExitLiHuoZhiJing();
  FightHero::objectGuoChangRemoveAllStatus();
}

// --- QingXu ---

void HeroQingXu::EnterLieHuoFenShen() {
  if (effectOn(*this, SK_LieHuoFenShen)) keepBurning(*this, [this] { burn(); });
}

void HeroQingXu::ExitLieHuoFenShen() { unschedule(kBurn); }

// The box of the ring is read afresh at each burn, while the walls of HeroLuYa keep the boxes they
// had when kindled.
void HeroQingXu::burn() {
  const SkillEffect* ring = effectOn(*this, SK_LieHuoFenShen);
  Skill* const fire = childOf(*this, SK_LieHuoFenShen);
  if (ring && fire && battle().timeFlag) strikeInside(*this, *fire, boxOnMap(*ring));
}

SkillEffect* HeroQingXu::fireSource(size_t slot) const {
  if (!m_holdsFireSource[slot]) return nullptr;
  return mapEffect(kFirstFireSource + static_cast<int>(slot), getObjectCamp());
}

std::optional<size_t> HeroQingXu::firstFireSource() const {
  for (size_t slot = 0; slot < m_holdsFireSource.size(); ++slot) {
    if (fireSource(slot)) return slot;
  }
  return std::nullopt;
}

void HeroQingXu::specialFrameEvent(std::string_view event, int) {
  if (event == "attack_target_fire") setFireSourceSpriteHandle();
  if (event == "attack_move") dealWithAttackMove();
}

void HeroQingXu::setFireSourceSpriteHandle() {
  // fireSource gives null for a slot that is not held, so all must be held for a moment before the
  // map can be asked. Afterwards only those found there stay true.
  m_holdsFireSource.fill(true);
  for (size_t slot = 0; slot < m_holdsFireSource.size(); ++slot) {
    m_holdsFireSource[slot] = fireSource(slot) != nullptr;
  }
}

void HeroQingXu::putOut(size_t slot) {
  if (SkillEffect* source = fireSource(slot)) source->removeSkillAnim();
  m_holdsFireSource[slot] = false;
}

void HeroQingXu::dealWithAttackMove() {
  const std::optional<size_t> slot = firstFireSource();
  if (!slot) return;
  SkillEffect& source = *fireSource(*slot);
  // Half the height of the fire below its position: a box 80 high brings him 40 points lower.
  const Vec2 to = source.node().position() - Vec2{0, source.getSkillSpriteBoundingBox().height / 2};
  // At 600 points a second, but never longer than half a second: 240 points take 0.4, and
  // everything from 300 on takes 0.5. The fire is used up only on arrival, so a dash that is
  // stopped leaves it burning.
  dash(*this, action::moveTo(std::min(position().distance(to) / 600.0, 0.5), to), 11, [this, slot] {
    putOut(*slot);
    isIgnoreHarmfulSkillChoose = false;
  });
  armatureSetFlip(to.x);
}

// Needs a fire that still burns and an escape skill with a child, triggered by HP at zero. While
// the round is being fought the child is cast as a skill, and the result says whether that worked.
// In a decided round it hits him directly, and the result is whether he has HP again.
bool HeroQingXu::fleeIntoFire() {
  const Skill* escape = getSkillById(SK_TianHuoDun);
  const std::optional<size_t> slot = firstFireSource();
  if (!slot || !escape || !escape->isTriggerSkill(JNTT_SELFHPZERO) || !escape->childSkill) {
    return false;
  }
  Skill& flight = *escape->childSkill;
  if (battle().getGameState() != ZhanDouWaitState) return flight.shiFangJiNeng(this);
  // In a round that is decided no frame of a movement counts, so he is saved where he stands.
  putOut(*slot);
  flight.setTargetKaPai(this);
  flight.beginAttackTarget(this);
  return getHp() > 0;
}

bool HeroQingXu::checkTriggerHeroDieSkill() {
  // The flight comes first, so the burst is not spent when a fire can still take him in.
  if (fleeIntoFire()) return true;
  // Only its hit uses the burst up, and in a round that is decided that never comes.
  if (battle().getGameState() == ZhanDouWaitState) return false;
  Skill* const burst = getSkillById(SK_YuShiJuFen);
  return burst && burst->getCanUseLimitOnce() && burst->shiFangJiNeng(this);
}

void HeroQingXu::beginDying() {
  // Hidden before the dying begins, and for everyone who has the burst skill, whether or not it
  // has gone off.
  if (getSkillById(SK_YuShiJuFen)) setVisible(false);
  FightHero::beginDying();
}

void HeroQingXu::objectGuoChangRemoveAllStatus() {
  for (size_t slot = 0; slot < m_holdsFireSource.size(); ++slot) putOut(slot);
  ExitLieHuoFenShen();
  FightHero::objectGuoChangRemoveAllStatus();
}

// --- WuJi ---

void HeroWuJi::EnterNiXiMingGe(FightObject& target) {
  if (!target.isHeroObject()) return;
  getStateSystem().kaPaiForceRemoveExceptNiXiMingGeStatus();
  target.getStateSystem().kaPaiForceRemoveExceptNiXiMingGeStatus();
  // What those states have changed is taken back before the values change hands.
  getStateSystem().clearOverdueState();
  target.getStateSystem().clearOverdueState();
  for (const int id : {ENM_ATTR_PHY_ATK, ENM_ATTR_MAG_ATK, ENM_ATTR_PHY_DEF, ENM_ATTR_MAG_DEF}) {
    // Kept because the next line overwrites it. With attacks of 900 and 400 he ends at 400 and the
    // target at 900, and the same exchange made again gives each his own back.
    const double own = getObjectAttr(id);
    setObjectAttr(id, target.getObjectAttr(id));
    target.setObjectAttr(id, own);
  }
  // Only after the exchange, and for both fighters, so that skills and auras meet the new values.
  triggerSkill4();
  target.triggerSkill4();
  for (FightObject* fighter : {static_cast<FightObject*>(this), &target}) {
    battle().getTeamManager().renewAuras(*fighter);
  }
}

// --- JuLiuSun ---

double HeroJuLiuSun::grown(double attack) const {
  const Skill* skill = getSkillById(SK_YiHuaJieMu);
  if (!skill) return attack;
  // In ten-thousandths, for each tenth of his HP that he has lost.
  const double growth = 100 + 3 * skill->row->JiNengDengJi;
  // At level 10 the growth is 130. With 40 percent of his HP left he has lost six tenths, which
  // gives 6 * 130 / 10000 = 0.078, so an attack of 1000 becomes 1078.
  return attack * (1 + (100 - getHpPercentage()) / 10 * growth / 10000);
}

// --- LongXuHu ---

double HeroLongXuHu::getAttrAttackRange() const {
  return m_far ? FightHero::getAttrAttackRange() : 120;
}

void HeroLongXuHu::specialFrameEvent(std::string_view event, int frame) {
  if (event == "attack_move") dealWithAttackMove();
  if (event == "attack_move_screen_edge") dealWithMoveScreenEdgeEvent();
  if (event == "attack_target_nearly") dealWithNearlyEvent();
  if (event == "attack_target_far") dealWithFarEvent();
  if (event == "attack_loop_start") dealWithLoopStartEvent(frame);
  if (event == "attack_loop_end") dealWithLoopEndEvent();
}

void HeroLongXuHu::dealWithAttackMove() {
  isIgnoreHarmfulSkillChoose = true;
  currentSkill->setWeiYiTarget(this);
  const FightObject* target = weiYi_Target;
  if (!target || !target->armature) return;
  const Vec2 from = getHeroShadowPositionToWorldSpace();
  Vec2 to = target->getObjectFootPosition();
  const float gap = (armature->contentSize().width + target->armature->contentSize().width) / 2;
  // Stops beside the target on the side he comes from. From x 100 to a target at 500, with widths
  // of 120 and 80, the gap is 100 and he halts at 400.
  to.x += to.x > from.x ? -gap : gap;
  dash(*this, action::moveTo(std::min(0.6, from.distance(to) / 400.0), to), 33);
}

void HeroLongXuHu::dealWithMoveScreenEdgeEvent() {
  isIgnoreHarmfulSkillChoose = true;
  const float margin = 0.6f * armature->contentSize().width;
  const float edge = isMyFriendCamp() ? margin : kWorldSize.width - margin;
  // Measured in the window, not on the map, as the edge is one of the screen. With a margin of 60
  // and him at 360, his own camp's way is -300, which takes half a second.
  const float way = edge - battle().gameLayer().toWindow(position()).x;
  dash(*this, action::moveBy(std::max(std::abs(way) / 600.0, 0.1), {way, 0}), 25);
}

// The stance changes before the hit, so the attack range is already the new one when the skill
// strikes.
void HeroLongXuHu::takeStance(bool far) {
  isIgnoreHarmfulSkillChoose = false;
  m_far = far;
  currentSkill->beginAttackTarget(this);
}

void HeroLongXuHu::dealWithLoopEndEvent() {
  // Nothing else ends the loop when his dash was stopped, or never began.
  if (runningActions() == 0) return;
  // Back to the frame that attack_loop_start has stored, so this part of the movement repeats for
  // as long as he is still moving.
  playArmature(currentSkill->row->jiNengDongZuoMing, m_rotateStartIndex);
}

void HeroLongXuHu::objectGuoChangRemoveAllStatus() {
  // The next round begins in the far stance again, whichever he ended this one in.
  m_far = true;
  isIgnoreHarmfulSkillChoose = false;  // the round may have ended in the middle of a dash
  FightHero::objectGuoChangRemoveAllStatus();
}

}  // namespace plorx
