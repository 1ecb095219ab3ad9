#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/SpriteFrame.h"
#include "engine/scene/Action.h"

namespace plorx {

class SpriteFrameCache;

// Numbered pictures that are shown one after the other on a sprite.
struct FrameSeries : Counted {
  std::vector<Ref<SpriteFrame>> frames;
  double delay = 0;      // seconds for each
  bool restore = false;  // ends with the picture that the sprite showed before

  // <prefix>0.png and so on; a picture that is missing is left out. `step` -1 counts down.
  void add(SpriteFrameCache& pictures, std::string_view prefix, int first, int count, int step = 1);
};

namespace action {

// Plays the series once, with the delay that it has now.
ActionRef animate(const FrameSeries& series);

}  // namespace action

// Series by their prefix alone: the first request settles the pictures, later ones only the delay.
// One that nobody holds is forgotten with the next sweep.
class AnimationHelper {
 public:
  // A first number of -1 gives the reversed series, which is never kept.
  static Ref<FrameSeries> animationWithFrame(std::string_view prefix, int count, double delay,
                                             int first = 0);
  // The same; one that was kept puts back the sprite's picture from then on.
  static Ref<FrameSeries> actionSkillAnimationWithFrame(std::string_view prefix, int count,
                                                        double delay, int first = 0);
};

}  // namespace plorx
