#pragma once

#include "engine/base/Geometry.h"

namespace plorx {

// The ways of bullets, as steps from where a bullet is. Rotations are clockwise degrees.
struct FlightStep {
  Vec2 position;
  float rotation;
};

// Of a picture that points towards the target's side when it is not turned.
float straightRotation(Vec2 from, Vec2 target);
// Towards the target and not past it, unless the two are level.
Vec2 straightStep(Vec2 from, Vec2 target, double distance);

// A curve bullet starts nearly upright; its rotation shows its direction and sets its pace.
float curveRotation(Vec2 from, Vec2 target);
// Along the parabola through the launch point and the target whose top is at four fifths of the
// window. Where there is no such parabola the step is a straight one.
FlightStep curveStep(FlightStep from, Vec2 launch, Vec2 target, double distance);

}  // namespace plorx
