#pragma once

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/base/Geometry.h"
#include "engine/draw/PixelBox.h"

namespace plorx {

// Where the whole world stands in a window of so many pixels: as large as it fits, in the middle.
class WorldPlace {
 public:
  WorldPlace(int width, int height) {
    const float w = static_cast<float>(width), h = static_cast<float>(height);
    m_scale = std::max(0.1f, std::min(w / kWorldSize.width, h / kWorldSize.height));
    m_corner = {std::floor((w - kWorldSize.width * m_scale) / 2),
                std::floor((h - kWorldSize.height * m_scale) / 2)};
  }

  float pixelsPerPoint() const { return m_scale; }
  Vec2 toPixels(Vec2 world) const {
    return {m_corner.x + world.x * m_scale, m_corner.y + (kWorldSize.height - world.y) * m_scale};
  }
  Vec2 toWorld(Vec2 pixels) const {
    return {(pixels.x - m_corner.x) / m_scale,
            kWorldSize.height - (pixels.y - m_corner.y) / m_scale};
  }
  // The nearest point of the world that is a corner of the window's pixels.
  Vec2 snap(Vec2 world) const {
    const Vec2 pixel = toPixels(world);
    return toWorld({std::round(pixel.x), std::round(pixel.y)});
  }
  // What was meant to stand on a pixel's corner stands there, whatever the arithmetic has lost.
  Vec2 toSettledPixels(Vec2 world) const {
    constexpr float kParts = 64;
    const Vec2 pixel = toPixels(world);
    return {std::nearbyint(pixel.x * kParts) / kParts, std::nearbyint(pixel.y * kParts) / kParts};
  }
  // Whole pixels of a part of the world; without one, of all of it.
  PixelBox pixelsOf(const std::optional<Rect>& part) const {
    const Rect world{0, 0, kWorldSize.width, kWorldSize.height};
    const Rect shown = part ? part->intersection(world) : world;
    const Vec2 corner = toPixels({shown.x, shown.maxY()}), end = toPixels({shown.maxX(), shown.y});
    const auto round = [](float pixel) { return static_cast<int>(std::lround(pixel)); };
    return {round(corner.x), round(corner.y), round(end.x), round(end.y)};
  }

 private:
  float m_scale;
  Vec2 m_corner;  // of the world's upper left one, in pixels
};

}  // namespace plorx
