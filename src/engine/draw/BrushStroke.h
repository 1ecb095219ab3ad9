#pragma once

#include <span>
#include <vector>

#include "engine/base/Geometry.h"

namespace plorx {

struct Bitmap;

// A point that the brush passes, and how broad it is there.
struct BrushPoint {
  Vec2 at;
  float radius = 1;
};

// How far a point lies outside the painted line; below 0 inside.
float distanceTo(std::span<const BrushPoint> line, Vec2 point);
// The box around the painted line.
Rect boundsOf(std::span<const BrushPoint> line);

// Paints the line in white; over `soft` points it fades out towards its edge. `place` is the pixel,
// counted from the upper left, where the upper left corner of the line's bounds goes.
void paintStroke(Bitmap& bitmap, std::span<const BrushPoint> line, float soft, Vec2 place,
                 float pixelsPerPoint);

}  // namespace plorx
