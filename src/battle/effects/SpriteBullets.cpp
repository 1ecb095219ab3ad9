/*
 * Flies bullets and decides whom they hit. The row picks the class, bulletAttack resets the bullet
 * and starts its pictures and flight, and update then gathers frame time and acts when a tick is
 * due. Homing bullets are moved step by step on these ticks, with the drawing smoothed in between;
 * piercing ones fly by a single move action and use the ticks to look for contact. Damage goes
 * through the skill of the shot, and a bullet ends through removeBulletFromMgr.
 */
#include "battle/effects/SpriteBullets.h"

#include "battle/driver/FightLogicManager.h"
#include "battle/effects/EffectPictures.h"
#include "battle/effects/EffectRows.h"
#include "battle/effects/FlyBehavior.h"
#include "battle/effects/SkillAnim.h"
#include "battle/fighters/FightHero.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SpecialSkills.h"
#include "engine/draw/Canvas.h"

namespace plorx {
namespace {

constexpr double kTick = 0.1, kPierceTick = 0.08;

float windowX(Vec2 onMap) { return FightLogicManager::getInstance().gameLayer().toWindow(onMap).x; }

Ref<BulletCollisionRealTime> ofItsClass(const jiNengBulletInfo& row) {
  switch (row.bulletTouchType) {
    case jiNengBulletInfo::kSingle:
      return make<BulletCollisionRealTime>(row);
    case jiNengBulletInfo::kPierce:
      return make<BulletThroughD>(row);
    case jiNengBulletInfo::kSplash:
      return make<BulletSputtering>(row);
    case jiNengBulletInfo::kPierceWithEffect:
      return make<BulletThroughWithAssociated>(row);
    case jiNengBulletInfo::kPierceAndReturn:
      return make<BulletThroughCyclotron>(row);
    case jiNengBulletInfo::kFrames:
      return make<BulletFrame>(row);
    default:
      return nullptr;
  }
}

}  // namespace

Ref<BulletBase> BulletCollisionRealTime::create(const jiNengBulletInfo& row) {
  const Ref<BulletCollisionRealTime> bullet = ofItsClass(row);
  // A picture that could not be set leaves m_firstFrame null, which is how the constructor reports
  // failure.
  return bullet && bullet->m_firstFrame ? bullet : nullptr;
}

BulletCollisionRealTime::BulletCollisionRealTime(const jiNengBulletInfo& row) : BulletBase(row) {
  if (!setPicture(row.resourceCount == 1 ? row.resourceName : row.resourceName + "0.png")) return;
  m_firstFrame = frame();
  setAnchor(row.anchorPoint);
  if (row.resourceCount > 1) m_frames = effectFrames(row.resourceName, row.resourceCount, 0);
}

// The row gives the region in per cent of the bounding box. With a box 200 wide, an x of 25 and a
// width of 50 make a region that starts 50 in and is 100 wide.
Rect BulletCollisionRealTime::getCollisionRegion() const {
  const Rect box = getBoundingBox();
  const Rect& part = m_row.collisionRegion;
  return {box.x + box.width * part.x / 100, box.y + box.height * part.y / 100,
          box.width * part.width / 100, box.height * part.height / 100};
}

void BulletCollisionRealTime::turn(float degrees) {
  setRotation(degrees, goesLeft() ? degrees + 180 : degrees);
}

void BulletCollisionRealTime::bulletAttack() {
  setFrame(m_firstFrame);
  // Shown at twice the scale of the table: 0.5 there is full size here.
  setScale(m_steps.initScaleX() * 2, m_steps.initScaleY() * 2);
  setOpacity(m_steps.initFade());
  setColor(Color());
  turn(0);
  m_gathered = 0;
  m_flies = false;
  m_wayBack = {};
  setDrawOffset({});
  // Must precede performFly, which sets it to 0 for a homing bullet. One that stays put, or that
  // pierces, is drawn at full size from the start.
  m_grown = 1;

  if (m_frames) bulletAnim();
  if (ActionRef steps = m_steps.getSkillAnimAction(goesLeft())) runAction(std::move(steps));
  performFly();
  scheduleUpdate();
}

ActionRef BulletCollisionRealTime::frames(double delay) const {
  m_frames->delay = delay;
  return action::animate(*m_frames);
}

// The row's delay is in milliseconds: 80 gives 0.08 seconds for each picture.
void BulletCollisionRealTime::bulletAnim() { runAction(frames(m_row.delay / 1000)); }

void BulletCollisionRealTime::performFly() {
  // Such a bullet stays where it is, but update still runs and tests it for contact or an end.
  if (m_row.speed == 0 || targetIsDead()) return;
  const Vec2 target = m_shot.target->getObjectPosition();
  m_grown = 0;
  if (m_row.ballistic_way == jiNengBulletInfo::Fly_straightLineTrajectory) {
    m_flies = true;
    if (m_row.canRotate) turn(straightRotation(position(), target));
  } else if (m_row.ballistic_way == jiNengBulletInfo::Fly_curveTrajectories) {
    m_flies = true;
    turn(curveRotation(position(), target));
  }
}

void BulletCollisionRealTime::updateFly() {
  // Uses the time really gathered, so a late frame makes a longer step: at speed 600, 0.12 seconds
  // give 72. The time is taken before the check below, so that a bullet without a flight starts a
  // new tick, too.
  const double distance = m_row.speed * std::exchange(m_gathered, 0);
  if (!m_flies) return;
  // The target's place is read anew for each step, so the bullet follows one that walks.
  const Vec2 from = position(), target = m_shot.target->getObjectPosition();
  if (m_row.ballistic_way == jiNengBulletInfo::Fly_straightLineTrajectory) {
    setPosition(straightStep(from, target, distance));
  } else {
    const FlightStep step = curveStep({from, rotationX()}, m_shot.start, target, distance);
    setPosition(step.position);
    turn(step.rotation);
  }
  // After a step from x 100 to 172 the bullet is drawn 72 back, where it was. Halfway through the
  // next tick it is drawn 36 back, at 136.
  m_wayBack = from - position();
  setDrawOffset(m_wayBack);
}

// True from the moment a tick is due until the caller clears m_gathered. updateFly does so for
// homing bullets, and BulletThroughD::update for piercing ones.
bool BulletCollisionRealTime::ticks(double delta, double interval) {
  m_gathered += delta;
  if (m_grown < 1) m_grown = std::min(1.f, static_cast<float>(m_gathered / interval));
  // Without this, gathering 0.12 in a tick of 0.1 would give a share of -0.2 and draw the bullet
  // beyond its place.
  if (m_gathered >= interval) m_wayBack = {};
  setDrawOffset(m_wayBack * static_cast<float>(1 - m_gathered / interval));
  return m_gathered >= interval;
}

void BulletCollisionRealTime::draw(Canvas& canvas) {
  if (m_grown < 1) {
    const float left = 1 - m_grown;
    // Shrinks the picture around its anchor. With a width of 80, an anchor of 0.5 and a quarter
    // grown, the shift is 30, and the anchor stays at 0.25 * 40 + 30 = 40.
    canvas.moveItem({m_grown, 0, 0, m_grown, anchor().x * contentSize().width * left,
                     anchor().y * contentSize().height * left});
  }
  BulletBase::draw(canvas);
}

void BulletCollisionRealTime::update(double delta) {
  if (!ticks(delta, kTick)) return;
  if (targetIsDead() || shooterIsGone()) return removeBulletFromMgr();
  // Contact is tested before the move, at the place that the previous tick reached.
  if (!touches(m_shot.target)) return updateFly();
  bulletTouchTarget();
  removeBulletFromMgr();
}

// A shot without an attacker, or from one who is no hero, does not end for this reason.
bool BulletCollisionRealTime::shooterIsGone() const {
  const FightHero* shooter = m_shot.attacker ? m_shot.attacker->asHero() : nullptr;
  return shooter && (shooter->getTargetIsDie() || shooter->isKaPaiState(kaPaiPXTaoPaoState));
}

bool BulletCollisionRealTime::targetIsDead() const {
  return m_shot.target->isHeroObject() && m_shot.target->asHero()->getTargetIsDie();
}

bool BulletCollisionRealTime::touches(const FightObject* fighter) const {
  return fighter->isHeroObject() &&
         getCollisionRegion().intersectsRect(fighter->asHero()->getCollisionRegion());
}

void BulletCollisionRealTime::bulletTouchTarget() {
  m_shot.skill->playHitSound();
  // Effects precede the hurt, because they may mark the attacker's next hit as critical, and a
  // splash needs the impact to be on the map.
  displaySkillsEffects();
  addHurtOrState(*m_shot.target);
}

void BulletCollisionRealTime::displaySkillsEffects() {
  playEffects(m_row.attack_effect_id);
  if (m_shot.attacker && m_shot.skill->special().bulletCrits) {
    m_shot.attacker->isNextNecessarilyCrit = true;
  }
}

void BulletCollisionRealTime::addHurtOrState(FightObject& fighter) {
  playEffects(m_row.bullet_hurt_effect_id);
  m_shot.skill->hurtTarget(m_shot.attacker, fighter, m_shot.canAddStatus);
}

void BulletCollisionRealTime::reportEnd() {
  m_shot.skill->bulletTouchTargetCallBack(m_shot.attacker, m_shot.target);
}

void BulletFrame::bulletAttack() {
  m_hasHit = false;
  // Set before the base call, which runs bulletAnim for a series and makes this false again. A
  // single picture has nothing to play out, so it stays true.
  m_hasPlayed = true;
  BulletCollisionRealTime::bulletAttack();
}

// The series is hurried so as to end with the flight. Without a flight it ends the bullet.
void BulletFrame::bulletAnim() {
  m_hasPlayed = false;
  double delay = m_row.delay / 1000;
  if (m_row.speed == 0) {
    return runAction(
        action::sequence({frames(delay), action::call([this] { removeBulletFromMgr(); })}));
  }
  // A flight of 300 at speed 600 takes 0.5 seconds, so ten pictures get at most 0.05 each, even if
  // the row says 0.08. A very short flight counts as 0.2 seconds.
  const double flight =
      std::max(m_shot.start.distance(m_shot.target->getObjectPosition()) / m_row.speed, 0.2);
  delay = std::min(delay, flight / m_row.resourceCount);
  runAction(action::sequence({frames(delay), action::call([this] { m_hasPlayed = true; })}));
}

void BulletFrame::update(double delta) {
  if (!ticks(delta, kTick)) return;
  if ((m_hasHit && m_hasPlayed) || targetIsDead() || shooterIsGone()) return removeBulletFromMgr();
  // The gathered time is not cleared here, so the check above then runs each frame and ends the
  // bullet as soon as its series is through.
  if (m_hasHit) return;
  m_hasHit = touches(m_shot.target);
  if (m_hasHit) bulletTouchTarget();
  updateFly();
}

void BulletSputtering::displaySkillsEffects() {
  // The base plays the impact, whose box is measured below.
  BulletCollisionRealTime::displaySkillsEffects();
  if (m_row.attack_effect_id <= 0 || m_shot.skill->row->muBiaoZhengYing != kSideEnemy) return;
  const Camp camp = campOf(m_shot.attacker);
  const SkillEffect* impact = mapEffect(m_row.attack_effect_id, camp);
  if (!impact) return;

  const Rect splash = boxOnMap(*impact);
  const Fighters others = FightLogicManager::getInstance().getTeamManager().side(otherCamp(camp));
  for (FightHero* fighter : others) {
    const Vec2 middle = fighter->getHeroMidPoint();
    // A fighter counts as inside when his middle, taken as a box of 1 by 1, meets the splash.
    if (fighter->getTargetIsCanAttack() && splash.intersectsRect({middle.x, middle.y, 1, 1})) {
      addHurtOrState(*fighter);
    }
  }
}

void BulletThroughD::bulletAnim() {
  const ActionRef once = frames(m_row.delay / 1000);
  runAction(m_row.repeat_ == -1 ? action::repeatForever(once) : once);
}

double BulletThroughD::secondsFor(double distance) const {
  // A speed of 0 or less gives no time instead of a division by zero. The sign of the distance is
  // dropped, as ways to the left are negative.
  return m_row.speed > 0 ? std::abs(distance) / m_row.speed : 0;
}

float BulletThroughD::wayLeft(Vec2 point) const {
  return goesLeft() ? windowX(point) : kWorldSize.width - windowX(point);
}

void BulletThroughD::performFly() {
  if (m_row.speed <= 0) return;
  // From x 500 this is -700 to the left or 1500 to the right. update ends the bullet once it
  // reaches the window's edge.
  const float way = (goesLeft() ? -200 : 2000) - position().x;
  const ActionRef flight = action::moveBy(secondsFor(way), {way, 0});
  flight->setTag(FLYACTIONTAG);
  runAction(flight);
}

void BulletThroughD::update(double delta) {
  if (!ticks(delta, kPierceTick)) return;
  m_gathered = 0;
  const float x = windowX(position());
  if (shooterIsGone() || x <= 0 || x >= kWorldSize.width) return removeBulletFromMgr();

  Skill& skill = *m_shot.skill;
  const Targets targets = skill.getSkillTargetArray();
  for (auto target = targets.rbegin(); target != targets.rend(); ++target) {
    FightHero* fighter = (*target)->asHero();
    if (!fighter || fighter->getTargetIsDie()) break;
    if (!touches(fighter)) continue;
    skill.playHitSound();
    addHurtOrState(*fighter);
    // Struck once, he leaves the skill's targets; otherwise the next tick would hit him again
    // while the bullet still covers him.
    skill.removeSkillTarget(fighter);
  }
}

void BulletThroughCyclotron::performFly() {
  m_haveCyclotron = false;
  BulletThroughD::performFly();
}

void BulletThroughCyclotron::update(double delta) {
  BulletThroughD::update(delta);
  // The base update may have removed the bullet, which then has no parent. Otherwise it turns
  // once, when the way left is within 0.3 of its width: 30 for a width of 100.
  if (!parent() || m_haveCyclotron || wayLeft(position()) > 0.3f * getBoundingBox().width) return;
  m_haveCyclotron = true;
  // The old flight must stop, or both moves would add up.
  stopActionByTag(FLYACTIONTAG);
  // Goes back 40 per cent of the way from the start to the edge: 400 of 1000. It can still hit
  // remaining targets meanwhile.
  const float back = wayLeft(m_shot.start) * (goesLeft() ? 0.4f : -0.4f);
  const double seconds = secondsFor(back);
  runAction(action::sequence(
      {action::together({action::moveBy(seconds, {back, 0}), action::fadeOut(seconds)}),
       action::call([this] { removeBulletFromMgr(); })}));
}

void BulletThroughWithAssociated::performFly() {
  m_haveFade = false;
  m_total_distance = wayLeft(m_shot.start);
  // Reaches 1.65 times the size after 66 per cent of the way, shortly before the fade begins at 30
  // per cent left. A way of 1000 at speed 500 grows for 1.32 seconds.
  runAction(action::scaleTo(secondsFor(m_total_distance * 0.66), 1.65f));
  BulletThroughD::performFly();
}

void BulletThroughWithAssociated::update(double delta) {
  if (m_haveFade) return;
  const float left = wayLeft(position());
  // Fades over the time that the rest of the way takes, but for at least 0.2 seconds.
  if (left <= 0.3f * m_total_distance) bulletFadeOut(std::max(0.2, secondsFor(left)));
  BulletThroughD::update(delta);
}

// It stays in the manager's list, unseen and harmless, until the round ends.
void BulletThroughWithAssociated::bulletFadeOut(double seconds) {
  m_haveFade = true;
  runAction(action::fadeOut(seconds));
  // The cast lets only an effect made of frames fade along; another kind is left alone.
  auto* effect = dynamic_cast<SkillAnim*>(
      mapEffect(m_shot.skill->row->attackEffecId, campOf(m_shot.attacker)));
  if (!effect) return;
  effect->skillAnimRunAction(action::sequence(
      {action::fadeOut(seconds), action::call([effect] { effect->removeSkillAnim(); })}));
}

}  // namespace plorx
