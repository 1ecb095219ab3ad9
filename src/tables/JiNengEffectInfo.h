#pragma once

#include <string>

#include "engine/base/Geometry.h"

namespace plorx {

class Row;

// One effect of a skill, as its row describes it. Times are in milliseconds.
struct jiNengEffectInfo {
  int effect_id = 0;
  double schedueDelay = 0;
  int target = 0;  // where it is placed
  int parts = 0;   // at which point of the fighter
  int resourceType = 1;
  int directionType = 0;
  int framesCount = 0;
  int framesIndex = 0;
  std::string resourceName = "test";
  std::string armatureAnimName = "attack";
  int bulletId = 0;
  int hue = 0;
  int bindingArmature = 0;
  double delay = 0;
  int repeat_ = 0;
  int canRemove = 1;
  Vec2 anchorPoint;
  int zOrder = 0;
  Vec2 position;
  int flip_false = 1;
  int action_seq_id = 0;
  int speed_same_with_hero = 0;

  static jiNengEffectInfo from(const Row& row);

  bool isFrameAnim() const { return resourceType == 1; }
  bool isArmatureAnim() const { return resourceType == 2; }
  bool isActionAnim() const { return resourceType == 3; }
  bool isTimingAnim() const { return resourceType == 4; }
  // On the battle map instead of on a fighter.
  bool isAddInLayer() const;
};

}  // namespace plorx
