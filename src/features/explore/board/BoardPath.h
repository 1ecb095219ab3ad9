#pragma once

#include <algorithm>
#include <cmath>

#include "engine/base/Geometry.h"

namespace plorx {

// The zigzag of a board: the start and the even tiles in one row, the odd ones in another. A step
// between two whole ones lies on the way from tile to tile.
struct BoardPath {
  // The hero walks so far; beyond it the board moves under him.
  static constexpr float kFreeSteps = 3;

  Vec2 start, first;  // tiles 0 and 1

  // On the board that has not been scrolled.
  Vec2 placeOf(float step) const {
    const float towardsOdd = 1 - std::abs(std::fmod(step, 2.f) - 1);
    return {start.x + step * (first.x - start.x), start.y + towardsOdd * (first.y - start.y)};
  }
  // How far the board has moved to the left when the hero is there.
  float scrollAt(float step) const {
    return std::max(0.f, step - kFreeSteps) * (first.x - start.x);
  }
};

}  // namespace plorx
