/*
 * Paints a line of round brush points into a bitmap by measuring how deep the middle of each pixel
 * lies inside it. Neighbouring points form segments whose radius changes evenly, and the nearest
 * segment decides. paintStroke() turns that depth into cover.
 */
#include "engine/draw/BrushStroke.h"

#include "engine/draw/Pixels.h"

namespace plorx {
namespace {

// How far `p` lies outside the part of the line between two points; below 0 inside.
float distance(const BrushPoint& a, const BrushPoint& b, Vec2 p) {
  const Vec2 way = b.at - a.at, to = p - a.at;
  const float square = way.x * way.x + way.y * way.y;
  // The nearest spot as a share of the segment, held to its ends; two points in one place give 0
  // instead of a division by zero.
  const float share =
      square > 0 ? std::clamp((to.x * way.x + to.y * way.y) / square, 0.f, 1.f) : 0.f;
  const Vec2 off = to - way * share;
  return std::sqrt(off.x * off.x + off.y * off.y) - std::lerp(a.radius, b.radius, share);
}

}  // namespace

float distanceTo(std::span<const BrushPoint> line, Vec2 p) {
  // The first point counts as a disc, so a single point works; the line must not be empty.
  float nearest = distance(line.front(), line.front(), p);
  for (size_t i = 1; i < line.size(); ++i) {
    nearest = std::min(nearest, distance(line[i - 1], line[i], p));
  }
  return nearest;
}

Rect boundsOf(std::span<const BrushPoint> line) {
  Rect bounds;
  for (const BrushPoint& point : line) {
    const float r = point.radius;
    const Rect box{point.at.x - r, point.at.y - r, 2 * r, 2 * r};
    bounds = &point == line.data() ? box : bounds.unite(box);
  }
  return bounds;
}

void paintStroke(Bitmap& bitmap, std::span<const BrushPoint> line, float soft, Vec2 place,
                 float pixelsPerPoint) {
  const Rect bounds = boundsOf(line);
  const int left = static_cast<int>(place.x), top = static_cast<int>(place.y);
  const int right =
      std::min(bitmap.width, left + static_cast<int>(std::ceil(bounds.width * pixelsPerPoint)));
  const int bottom =
      std::min(bitmap.height, top + static_cast<int>(std::ceil(bounds.height * pixelsPerPoint)));
  for (int y = top; y < bottom; ++y) {
    for (int x = left; x < right; ++x) {
      // Bitmap rows run downwards but y runs upwards, hence the count from maxY().
      const Vec2 p{bounds.x + (static_cast<float>(x - left) + 0.5f) / pixelsPerPoint,
                   bounds.maxY() - (static_cast<float>(y - top) + 0.5f) / pixelsPerPoint};
      const float inside = -distanceTo(line, p);
      const float cover =
          std::clamp(soft > 0 ? inside / soft : 0.5f + inside * pixelsPerPoint, 0.f, 1.f);
      // With `soft` 4, a depth of 2 gives 0.5 and then about 0.35; a hard edge gives 0.5 right on
      // the outline.
      bitmap.at(x, y) = faded({}, soft > 0 ? cover * std::sqrt(cover) : cover);
    }
  }
}

}  // namespace plorx
