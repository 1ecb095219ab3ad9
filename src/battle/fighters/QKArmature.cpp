/*
 * Builds an effect figure from the effect part of the armature cache and sees that each movement
 * it starts has a listener. The gentle start defers to the forced one, which falls back on the
 * figure's own handler when the caller brings none.
 */
#include "battle/fighters/QKArmature.h"

#include "engine/art/Art.h"

namespace plorx {

QKArmature::QKArmature(std::string_view resource, Vec2 position, Vec2 anchor, Camp camp)
    : Armature(Art::get().armatures().get(resource, ArmatureCache::kEffect)) {
  setName(resource);
  if (anchor.x > 0 || anchor.y > 0) setAnchor(anchor);
  setRotation(0, camp == CAMP_FRIEND ? 0 : 180);
  setPosition(position);
}

void QKArmature::setAnimation(std::string_view movement, Loop loop, FrameEvent handler) {
  if (movement != currentMovement()) setAnimationForce(movement, loop, std::move(handler));
}

void QKArmature::setAnimationForce(std::string_view movement, Loop loop, FrameEvent handler) {
  // A refused name leaves the playing movement and its handler as they are.
  if (movement.empty() || movement == "0") return;
  play(movement, loop);
  // Set anew on each start, so the handler of an earlier movement does not hear this one.
  setFrameEvent(handler ? std::move(handler)
                        : std::bind_front(&QKArmature::onFrameEventCallback, this));
}

void QKArmature::onFrameEventCallback(const std::string&, const std::string& event, int, int) {
  if (event == "hit_end") removeFromParent();
}

}  // namespace plorx
