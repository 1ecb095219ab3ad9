/*
 * Shows effects made of pictures and takes them back for reuse. An effect comes from the pool or
 * is newly made, is placed with its picture hidden, and starts at once or after its row's delay.
 * Its frames and its action steps then run side by side on the picture, and the end of either may
 * remove it. Removal undoes the placing and returns the effect to the pool. The countdown has no
 * picture, so it skips the start and the pool.
 */
#include "battle/effects/SkillAnim.h"

#include <fmt/core.h>

#include "battle/driver/FightLogicManager.h"
#include "battle/effects/EffectPictures.h"
#include "battle/effects/EffectRows.h"
#include "battle/fighters/FightObject.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/SkillStage.h"
#include "battle/states/FuJiaZhuangTai.h"
#include "engine/nodes/Label.h"
#include "runtime/Bounded.h"
#include "tables/SkillIds.h"

namespace plorx {
namespace {

// The pool is keyed by effect id because m_row and m_steps are references fixed for life: an
// effect can only serve again for its own row.
Ref<SkillAnim> fromPool(const jiNengEffectInfo& row) {
  Ref<SkillAnim> effect =
      SkillStage::get().frameEffects.takeOr(row.effect_id, [&] { return make<SkillAnim>(row); });
  effect->renew();
  return effect;
}

}  // namespace

// Leaves m_sprite and m_frames null, which the other methods take as the sign of an effect without
// a picture.
SkillAnim::SkillAnim(const jiNengEffectInfo& row, NoPicture)
    : m_row(row), m_steps(EffectRows::getInstance().steps(row.action_seq_id)) {}

SkillAnim::SkillAnim(const jiNengEffectInfo& row) : SkillAnim(row, NoPicture()) {
  // A single picture is named in full, others by prefix and number. A negative index counts as 0:
  // "x_" with -1 gives "x_0.png".
  m_sprite = effectSprite(row.framesCount == 1 ? row.resourceName
                                               : fmt::format("{}{}.png", row.resourceName,
                                                             std::max(0, row.framesIndex)),
                          row.hue);
  // The frames leave another picture on the sprite, so the first is kept for the next placement.
  m_firstFrame = m_sprite->frame();
  m_sprite->setAnchor(row.anchorPoint);
  addChild(m_sprite, 1);
  if (row.framesCount > 1) {
    // Frames keep their own pace at the battle's lowest speed.
    m_frames = effectFrames(row.resourceName, row.framesCount, row.delay * INIT_TIMESACLE / 1000,
                            row.framesIndex, row.hue);
  }
}

SkillAnim::~SkillAnim() = default;

Ref<SkillAnim> SkillAnim::createSkillAnim(FightObject& host, const jiNengEffectInfo& row,
                                          bool flip) {
  Ref<SkillAnim> effect = fromPool(row);
  effect->m_host = &host;
  effect->beginAddToTarget(host.getShouJiEffectPosition(row.parts), flip, 1);
  return effect;
}

// Without a host, updatePosition and registerSpriteAnim have no effect.
Ref<SkillAnim> SkillAnim::createSkillAnimInLayer(const jiNengEffectInfo& row, Vec2 point, bool flip,
                                                 int campSign) {
  Ref<SkillAnim> effect = fromPool(row);
  effect->beginAddToTarget(point, flip, campSign);
  return effect;
}

// Places an effect without the picture's setup and start. It still has to set m_placed, or
// removeSkillAnim would do nothing.
void SkillAnim::standOn(FightObject& host) {
  m_host = &host;
  m_placed = true;
  m_offset = m_row.position;
  setTag(m_row.effect_id);
  updatePosition();
}

void SkillAnim::beginAddToTarget(Vec2 point, bool flip, int campSign) {
  m_placed = true;
  // The sign tells the side: effect 120 gets the tag -120 for a campSign of -1, which startLate
  // reads back.
  setTag(m_row.effect_id * campSign);

  m_offset = m_row.position;
  float rotation = m_steps.initRotate();
  // An offset on the screen is measured from the window's edge, so flipping takes it from the
  // other edge, and a rotation of 30 becomes 150. The picture itself is not mirrored.
  if (m_row.target == kPlaceOnScreen) {
    m_mirrored = false;
    if (flip) m_offset.x = kWorldSize.width - m_offset.x;
    if (flip && rotation > 0) rotation = 180 - rotation;
    setPosition(point + FightLogicManager::getInstance().gameLayer().getConvertToBgSpace(m_offset));
  } else {
    // flip_false keeps the picture as drawn, yet the offset still changes sides.
    m_mirrored = flip && m_row.flip_false == 0;
    if (flip) m_offset.x = -m_offset.x;
    if (m_mirrored) rotation = -rotation;
    setPosition(point + m_offset);
  }

  // A pooled effect still bears the traces of its last run, so everything that frames and steps
  // change is set anew.
  if (m_firstFrame) m_sprite->setFrame(m_firstFrame);
  m_sprite->setPosition({});
  m_sprite->setScale(m_steps.initScaleX() * 2, m_steps.initScaleY() * 2);
  // Mirrored by the second angle and not by a negative scale, since the scale steps set the scale
  // outright and would undo that.
  m_sprite->setRotation(rotation, m_mirrored ? rotation + 180 : rotation);
  // Hidden until addSkillEffect sets the first opacity, so that a delayed effect does not show
  // early.
  m_sprite->setOpacity(0);

  if (m_row.schedueDelay <= 0) return addSkillEffect();
  scheduleOnce([this] { startLate(); }, m_row.schedueDelay / 1000);
}

void SkillAnim::startLate() {
  if (m_row.target == kPlaceAtCloud) {
    // The cloud's place is asked for now, after the delay, and replaces the point given at the
    // placing.
    SkillEffect* cloud = mapEffect(kCloudEffectId, tag() < 0 ? CAMP_ENEMY : CAMP_FRIEND);
    if (!cloud) return;
    setPosition(cloud->node().position() + m_offset);
  }
  addSkillEffect();
}

// Starts frames and steps. With a repeat_ of 3 the frames run three times and then remove the
// effect, while the steps run three times and leave the removal to them. With 0 both run once: the
// steps then remove the effect, the frames only if canRemove is 1. With -1 both go on until
// someone else removes it.
void SkillAnim::addSkillEffect() {
  m_sprite->setOpacity(m_steps.initFade());

  const int repeat = m_row.repeat_;
  const auto thenRemove = [this](ActionRef first) {
    return action::sequence({std::move(first), action::call([this] { removeSkillAnim(); })});
  };
  if (m_frames) {
    ActionRef frames = action::animate(*m_frames);
    if (repeat < 0) {
      frames = action::repeatForever(frames);
    } else if (repeat > 0) {
      frames = thenRemove(action::repeat(frames, repeat));
    } else if (m_row.canRemove == 1) {
      frames = thenRemove(frames);
    }
    m_sprite->runAction(frames);
  }
  if (const ActionRef steps = m_steps.getSkillAnimAction(m_mirrored)) {
    m_sprite->runAction(repeat == -1 ? action::repeatForever(steps)
                        : repeat > 0 ? action::repeat(steps, repeat)
                                     : thenRemove(steps));
  }
}

void SkillAnim::registerSpriteAnim() {
  // Remembered so that removal signs off from the host only after a sign-on; it is true only with
  // a host.
  m_follows = m_host && m_row.bindingArmature == 1;
  if (m_follows) m_host->registerFollowArmatureSpriteAnim(*this);
}

void SkillAnim::updatePosition() {
  // m_offset has already been flipped at the placing, so it is simply added again.
  if (m_host) setPosition(m_host->getShouJiEffectPosition(m_row.parts) + m_offset);
}

void SkillAnim::skillAnimRunAction(ActionRef action) {
  if (m_sprite) m_sprite->runAction(std::move(action));
}

Rect SkillAnim::getSkillSpriteBoundingBox() const {
  if (!m_sprite) return {};
  const Rect box = m_sprite->getBoundingBox();
  const Vec2 corner = convertToWorldSpace({box.x, box.y});
  return {corner.x, corner.y, box.width, box.height};
}

void SkillAnim::removeSkillAnim() {
  // Frames, steps and outside callers may all ask for the removal; only the first call after a
  // placing does anything.
  if (!std::exchange(m_placed, false)) return;
  // Leaving the parent may drop the last other reference, and members are still used after that.
  const Ref<SkillAnim> self(this);
  // Taken out before it runs, so it cannot be called again for a later placement from the pool.
  if (const auto removed = std::exchange(m_removed, {})) removed();
  // Must come before m_host is cleared.
  if (std::exchange(m_follows, false)) m_host->deleteFollowArmatureSpriteAnim(*this);
  m_host = nullptr;
  removeFromParent();
  if (m_sprite) SkillStage::get().frameEffects.put(m_row.effect_id, self);
}

// The label shows "5" until the first tick of the timer. The state is held weakly, so the
// countdown does not prolong it.
SkillTimingAnim::SkillTimingAnim(FightObject& host, FuJiaZhuangTai* state,
                                 const jiNengEffectInfo& row)
    : SkillAnim(row, NoPicture()), m_state(state), m_seconds(make<Label>("5")) {
  TextStyle style = m_seconds->style();
  style.size = 25;
  m_seconds->setStyle(style);
  addChild(m_seconds);
  standOn(host);
}

SkillTimingAnim::~SkillTimingAnim() = default;

// The timer ends when the countdown leaves the stage, by itself or with its fighter.
void SkillTimingAnim::onEnter() {
  // Ticks every 0.3 seconds, so the text can lag behind the state by about that much.
  schedule("timing", [this](double) { updateTiming(); }, 0.3);
}

void SkillTimingAnim::updateTiming() {
  // Once the state is gone the last number stays.
  if (!m_state) return;
  m_seconds->setText(std::to_string(std::max(0, bounded(m_state->getStatusTime() / 1000))));
}

}  // namespace plorx
