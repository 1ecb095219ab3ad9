#pragma once

#include <span>

#include "battle/fighters/FighterConst.h"
#include "engine/base/Geometry.h"

namespace plorx {

// The middle of where they stand, dead or alive; (0, 0) of nobody.
template <class Targets>
Vec2 getTargetArrCenterPoint(const Targets& targets) {
  Vec2 sum;
  for (const auto& target : targets) sum += target->getObjectFootPosition();
  if (targets.empty()) return sum;
  const auto count = static_cast<float>(targets.size());
  return {sum.x / count, sum.y / count};
}

// The middle point of the foremost of a side; of several as far ahead, the last.
Vec2 getTargetArrMostFrontPoint(std::span<FightHero* const> targets, Camp camp);

}  // namespace plorx
