#pragma once

#include "engine/nodes/Armature.h"

namespace plorx {

struct AnimPosition;

// The body of a fighter or a treasure: a figure that knows where its shadow, middle and head are.
class ShaderArmature : public Armature {
 public:
  explicit ShaderArmature(std::string_view resource);

  // Looped. Without a handler the last one goes on hearing.
  void playArmature(std::string_view movement, int startFrame = 0, FrameEvent handler = {});
  void resumeAnimation() { resume(); }

  void setNormalState() { setStone(false); }
  void setstoneState() { setStone(true); }
  bool facesLeft() const { return rotationY() == 180; }
  void face(bool left) { setRotation(rotationX(), left ? 180 : 0); }

  // From nothing, and to nothing. Each ends the other.
  void armatureFadeIn(double seconds);
  void armatureFadeOut(double seconds);
  void armatureScaleAction(double seconds, float scale);
  // There and back, each in that time.
  void armatureMoveAction(double seconds, Vec2 offset);
  bool isUnderWay() const { return m_trip && !m_trip->stopped(); }
  // It stays where the trip has taken it.
  void stopMoveAction();

  // In world space.
  Vec2 getArmatureHeadPosition() const;
  Vec2 getArmatureShadowPosition() const;
  Vec2 getArmatureAttackPosition() const;
  float getArmatureOverHeadHeight() const { return m_headHeight; }
  const AnimPosition& bones() const { return m_bones; }

 private:
  void fade(ActionRef next);
  // Without that bone, the point at this share of the height above the feet.
  Vec2 getArmaturePositionWithName(const std::string& bone, float height) const;

  const AnimPosition& m_bones;
  float m_headHeight;
  ActionRef m_trip, m_fade;
};

}  // namespace plorx
