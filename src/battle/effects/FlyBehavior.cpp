/*
 * Works out where a bullet is after its next step, and how its picture is turned. The functions
 * keep no state: a caller feeds the position and rotation of one step into the next. Curved flight
 * falls back on the straight step where its parabola cannot be drawn.
 */
#include "battle/effects/FlyBehavior.h"

#include <cmath>

#include "tables/SkillIds.h"

namespace plorx {
namespace {

double degrees(double radians) { return radians * 180 / PI; }

}  // namespace

float straightRotation(Vec2 from, Vec2 target) {
  const double dx = target.x - from.x, dy = target.y - from.y;
  const auto angle = static_cast<float>(degrees(std::atan2(std::abs(dy), std::abs(dx))));
  // The angle lies between 0 and 90, so the sign alone tells up from down: from (0, 0) to (100,
  // 100) gives -45, to (-100, 100) gives 45.
  return (dx > 0) == (dy > 0) ? -angle : angle;
}

Vec2 straightStep(Vec2 from, Vec2 target, double distance) {
  const double dx = target.x - from.x, dy = target.y - from.y;
  // A rise below a hundredth of the run counts as level: the height stays and the full distance is
  // flown, even beyond the target.
  if (std::abs(dy) < 0.01 * std::abs(dx)) {
    return from + Vec2{static_cast<float>(std::copysign(distance, dx)), 0};
  }
  const double angle = std::atan2(dy, dx);
  // Each axis stops at what is left of it. With 30 and 40 left, a distance of 10 moves 6 and 8,
  // one of 100 moves 30 and 40.
  const auto along = [&](double share, double left) {
    return static_cast<float>(
        std::copysign(std::min(std::abs(distance * share), std::abs(left)), left));
  };
  return from + Vec2{along(std::cos(angle), dx), along(std::sin(angle), dy)};
}

float curveRotation(Vec2 from, Vec2 target) { return target.x > from.x ? 20 : -20; }

FlightStep curveStep(FlightStep from, Vec2 launch, Vec2 target, double distance) {
  const double top = 0.8 * kWorldSize.height;
  const auto straight = [&] {
    return FlightStep{straightStep(from.position, target, distance), from.rotation};
  };
  // At or above the top the root below would be of a negative number or the division by zero.
  if (launch.y >= top || target.y >= top) return straight();
  // Distances from the top go with the roots of the drops: launched at x 0 with a drop of 400,
  // towards x 300 with a drop of 100, the ratio is 0.5 and the top at x 200.
  const double ratio = std::sqrt((target.y - top) / (launch.y - top));
  const double topX = (ratio * launch.x + target.x) / (ratio + 1);
  if (std::abs(launch.x - topX) < 1) return straight();

  const double bend = (launch.y - top) / ((launch.x - topX) * (launch.x - topX));
  const double x = from.position.x + distance * std::sin(from.rotation * PI / 180);
  const double y = bend * (x - topX) * (x - topX) + top;
  const double forward = target.x > launch.x ? 1 : -1;
  const double climb = degrees(std::atan(forward * 2 * bend * (x - topX)));
  // Climbing at 60 degrees gives 30, the top 90, falling at 60 gives 150; leftwards these are
  // negative, so the sine above moves x to the left.
  return {{static_cast<float>(x), static_cast<float>(y)},
          static_cast<float>(forward * (90 - climb))};
}

}  // namespace plorx
