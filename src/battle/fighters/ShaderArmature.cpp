/*
 * Looks up the bones of a figure once by its resource name and answers from them where its head,
 * middle and feet are. It also runs the body's fades, scalings and short trips, keeping hold of
 * the last fade and trip so that each can be stopped without touching other actions.
 */
#include "battle/fighters/ShaderArmature.h"

#include "engine/art/Art.h"
#include "tables/AnimPositions.h"

namespace plorx {

// The head height is read through m_bones, so that member must stay declared before it. Without
// the bone the height is 10.
ShaderArmature::ShaderArmature(std::string_view resource)
    : Armature(Art::get().armatures().get(resource)),
      m_bones(AnimPositions::getInstance().of(resource)),
      m_headHeight(boneSize(m_bones.xuetiao).value_or(Size{0, 10}).height) {
  setName(resource);
  setColors(figureColors(resource));
}

void ShaderArmature::playArmature(std::string_view movement, int startFrame, FrameEvent handler) {
  if (movement.empty()) return;
  play(movement, Loop::Forever);
  gotoAndPlay(startFrame);
  if (handler) setFrameEvent(std::move(handler));
}

void ShaderArmature::armatureFadeIn(double seconds) {
  setOpacity(0);
  fade(action::fadeIn(seconds));
}

void ShaderArmature::armatureFadeOut(double seconds) { fade(action::fadeOut(seconds)); }

void ShaderArmature::fade(ActionRef next) {
  // Two fades at once would both set the opacity.
  if (m_fade) m_fade->stop();
  m_fade = std::move(next);
  runAction(m_fade);
}

void ShaderArmature::armatureScaleAction(double seconds, float scale) {
  runAction(action::scaleTo(seconds, scale));
}

void ShaderArmature::armatureMoveAction(double seconds, Vec2 offset) {
  // The second half undoes the first, so a trip of 0.2 seconds each way takes 0.4 and ends where
  // it began.
  m_trip =
      action::sequence({action::moveBy(seconds, offset), action::moveBy(seconds, offset * -1)});
  runAction(m_trip);
}

void ShaderArmature::stopMoveAction() {
  if (isUnderWay()) m_trip->stop();
}

Vec2 ShaderArmature::getArmatureHeadPosition() const {
  return getArmaturePositionWithName(m_bones.xuetiao, 0.6f);
}

Vec2 ShaderArmature::getArmatureShadowPosition() const {
  return getArmaturePositionWithName(m_bones.yinying, 0);
}

Vec2 ShaderArmature::getArmatureAttackPosition() const {
  return getArmaturePositionWithName(m_bones.attack, 0.3f);
}

Vec2 ShaderArmature::getArmaturePositionWithName(const std::string& bone, float height) const {
  if (const std::optional<Vec2> point = bonePosition(bone)) return *point;
  // In a box 200 high, the head without a bone lies 120 above the origin.
  return convertToWorldSpace(origin() + Vec2{0, height * getBoundingBox().height});
}

}  // namespace plorx
