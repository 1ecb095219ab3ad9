/*
 * Plays armature effects and turns the frame events of their animation into hits of the skill. An
 * instance comes out of a pool, gets its skill, attacker and host, is placed and starts its
 * animation. From then on the events drive it: they strike, switch the animation, make it wait for
 * another figure, or end it. Ending puts it back into the pool, so whatever one use changes must
 * be set again by the next create.
 */
#include "battle/effects/SkillArmature.h"

#include "battle/driver/FightLogicManager.h"
#include "battle/effects/EffectRows.h"
#include "battle/fighters/FightHero.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillStage.h"
#include "engine/scene/Director.h"

namespace plorx {
namespace {

// Sent when a figure reaches its "attack_target_next" event, and heard by those that wait in
// dealWithWaitAttack.
constexpr std::string_view kSignal = "wait_attack_trigger";

}  // namespace

SkillArmature::SkillArmature(const jiNengEffectInfo& row)
    : QKArmature(row.resourceName, {0, -10000}, row.anchorPoint),
      m_row(row),
      m_steps(EffectRows::getInstance().steps(row.action_seq_id)) {
  // Done once in the constructor, since a figure from the pool keeps its speed and would otherwise
  // be divided again with each use.
  if (row.speed_same_with_hero == 0) setSpeedScale(speedScale() / INIT_TIMESACLE);
}

SkillArmature::~SkillArmature() = default;

Ref<SkillArmature> SkillArmature::create(const jiNengEffectInfo& row, Skill* skill,
                                         FightObject* attacker, FightObject* host, Vec2 point) {
  // The pool is keyed by effect id, so a reused figure still fits the row and steps that it refers
  // to.
  Ref<SkillArmature> effect = SkillStage::get().armatureEffects.takeOr(
      row.effect_id, [&] { return make<SkillArmature>(row); });
  effect->renew();
  effect->m_skill = skill;
  effect->m_attacker = attacker;
  effect->m_host = host;
  effect->m_placed = true;
  effect->m_hasWaited = false;
  // Reads the attacker and host for direction, offset and tag, so both must be set before it.
  effect->skillArmatureAction(point);
  effect->setAnimationForce(row.armatureAnimName, row.repeat_ != 0 ? Loop::Forever : Loop::Once);
  if (!host && row.bindingArmature == 1 && row.target == kPlaceAtTarget) effect->followTarget();
  return effect;
}

void SkillArmature::skillArmatureAction(Vec2 point) {
  const bool turned = m_attacker && m_attacker->armatureIsFlip();
  const float rotation = m_steps.initRotate();
  setScale(m_steps.initScaleX(), m_steps.initScaleY());
  setOpacity(m_steps.initFade());
  // A turned attacker mirrors the figure by setting the two angles 180 apart: 30 becomes 30 and
  // 210. A flip_false of 1 prevents that.
  setRotation(rotation, turned && m_row.flip_false != 1 ? rotation + 180 : rotation);
  if (ActionRef steps = m_steps.getSkillAnimAction(turned)) runAction(std::move(steps));

  Vec2 offset = m_row.position;
  if (!m_host && m_row.target == kPlaceOnScreen) {
    // On the screen the offset counts from the opposite edge when turned, so 100 becomes the width
    // less 100. Elsewhere on the map it changes its sign.
    if (turned) offset.x = kWorldSize.width - offset.x;
    point = FightLogicManager::getInstance().gameLayer().getConvertToBgSpace(point);
  } else if (!m_host && turned) {
    offset.x = -offset.x;
  }
  setPosition(point + offset);
  setTag(m_row.effect_id * (m_host ? 1 : campSign(campOf(m_attacker))));
}

// Looks up the skill's first target every 0.1 seconds. While there is no skill or target, the
// figure stays where it was.
void SkillArmature::followTarget() {
  const auto follow = [this] {
    if (!m_skill || !m_skill->firstTarget()) return;
    setPosition(FightLogicManager::getInstance().getSkillAnimTargetPosition(
        kPlaceAtTarget, m_row.parts, m_skill->firstTarget(), m_attacker, m_skill.get()));
  };
  runAction(action::repeatForever(action::sequence({action::delay(0.1), action::call(follow)})));
}

Rect SkillArmature::getSkillSpriteBoundingBox() const {
  const Rect box = getBoundingBox();
  const Vec2 foot = worldPoint();
  // The box is centred on the foot and rises from it: a foot at (400, 100) and a size of 80 by 120
  // give a corner at (360, 100).
  return {foot.x - box.width / 2, foot.y, box.width, box.height};
}

bool SkillArmature::isOver(const std::string& event) const {
  const float x = worldPoint().x;
  return event == "attack_end" || event == "skill1_end" || event == "skill2_end" || x <= 0 ||
         x >= kWorldSize.width ||
         FightLogicManager::getInstance().getGameState() == ZhanDouWaitState;
}

void SkillArmature::onFrameEventCallback(const std::string& bone, const std::string& event, int,
                                         int) {
  // Comes before the check for the end, so those who wait are released even if this figure ends
  // with the same event.
  if (event == "attack_target_next") Director::get().events().dispatch(kSignal);
  if (isOver(event)) {
    // A repeating effect outlives its end events, but such an event still does nothing more.
    if (m_row.repeat_ == 0) removeSkillAnim();
    return;
  }
  // A hit may end the state that shows this effect.
  const Ref<Skill> skill = m_skill;
  if (!skill) return;

  if (event == "attack_target") {
    strike(bone);
  } else if (event == "attack_target_child_sk1") {
    skill->childSkillShiFang(m_attacker);
  } else if (event == "begin_end" || event == "appear_end") {
    setAnimationForce("attack", Loop::Forever);
  } else if (event == "attack_laozi_lightning_touch") {
    if (FightHero* hero = m_attacker ? m_attacker->asHero() : nullptr) {
      hero->specialFrameEvent(event, 0);
    }
  } else if (event == "attack_target_host") {
    skill->txArmatureAttackHostTarget(m_attacker, m_host, kHitHurt);
  } else if (event == "wait_attack" && !std::exchange(m_hasWaited, true)) {
    dealWithWaitAttack();
  }
}

void SkillArmature::strike(const std::string& bone) {
  if (!m_attacker) return;
  // The start is worked out now and captured by value, so it holds even if the figure moves on. A
  // missing bone falls back to the figure's own point.
  const Vec2 start = parent()->convertToNodeSpace(bonePosition(bone).value_or(worldPoint()));
  m_skill->txArmatureAttackTarget(
      m_attacker, m_host ? 0 : m_row.bulletId, [start] { return start; }, true, kHitHurt);
}

void SkillArmature::dealWithWaitAttack() {
  const auto goOn = [this](const std::any&) {
    // Also cancels the pending fade and removal set up below.
    stopAllActions();
    setAnimation("attack", Loop::Once);
    m_waiting.reset();
  };
  Director::get().events().listen(kSignal, m_waiting.emplace(), goOn, 1);
  // Without a signal the figure is gone after three seconds: two of waiting and one of fading.
  runAction(action::sequence(
      {action::delay(2), action::fadeOut(1), action::call([this] { removeSkillAnim(); })}));
}

void SkillArmature::removeSkillAnim() {
  // A second call does nothing, which keeps the figure from entering the pool twice.
  if (!std::exchange(m_placed, false)) return;
  m_waiting.reset();
  m_skill = nullptr;
  // Pooled before it leaves its parent, whose reference may be the last other one.
  SkillStage::get().armatureEffects.put(m_row.effect_id, this);
  stop();
  removeFromParent();
}

}  // namespace plorx
