#pragma once

#include "battle/fighters/FighterConst.h"
#include "engine/nodes/Armature.h"

namespace plorx {

// The figure of an effect or a prop. It faces as its camp does and, unless somebody else hears its
// events, leaves at "hit_end".
class QKArmature : public Armature {
 public:
  // An anchor of (0, 0) keeps the figure's own.
  explicit QKArmature(std::string_view resource, Vec2 position = {}, Vec2 anchor = {},
                      Camp camp = CAMP_FRIEND);

  // Nothing for "" and "0", nor for the movement that is playing.
  void setAnimation(std::string_view movement, Loop loop, FrameEvent handler = {});
  // Starts the playing movement anew, too.
  void setAnimationForce(std::string_view movement, Loop loop, FrameEvent handler = {});

 protected:
  // Hears the events of a movement that was started without a handler.
  virtual void onFrameEventCallback(const std::string& bone, const std::string& event,
                                    int eventFrame, int currentFrame);
};

}  // namespace plorx
