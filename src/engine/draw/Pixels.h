#pragma once

#include <algorithm>
#include <cmath>

#include "engine/draw/Render.h"

namespace plorx {

inline Color mix(Color from, Color to, float share) {
  const float k = std::clamp(share, 0.f, 1.f);
  const auto part = [k](int a, int b) {
    return static_cast<uint8_t>(static_cast<float>(a) + static_cast<float>(b - a) * k + 0.5f);
  };
  return {part(from.r, to.r), part(from.g, to.g), part(from.b, to.b), part(from.a, to.a)};
}

inline Color faded(Color color, float share) {
  color.a = static_cast<uint8_t>(static_cast<float>(color.a) * std::clamp(share, 0.f, 1.f) + 0.5f);
  return color;
}

// Lays a colour over another. A clear pixel takes the new colour even where that is clear, too: so
// its neighbours do not darken when the picture is scaled.
inline void over(Color& below, Color above) {
  if (below.a == 0 || above.a == 255) {
    below = above;
    return;
  }
  if (above.a == 0) return;
  if (below.a == 255) {
    const auto part = [k = above.a](int a, int b) {
      return static_cast<uint8_t>((a * k + b * (255 - k) + 127) / 255);
    };
    below = {part(above.r, below.r), part(above.g, below.g), part(above.b, below.b), 255};
    return;
  }
  const int rest = below.a * (255 - above.a) / 255, sum = above.a + rest;
  const auto part = [&](int a, int b) {
    return static_cast<uint8_t>((a * above.a + b * rest) / sum);
  };
  below = {part(above.r, below.r), part(above.g, below.g), part(above.b, below.b),
           static_cast<uint8_t>(sum)};
}

// How far a point lies outside a rounded rectangle around the origin; below 0 inside.
inline float outsideRounded(Vec2 p, Vec2 half, float radius) {
  const float dx = std::abs(p.x) - half.x + radius, dy = std::abs(p.y) - half.y + radius;
  return (dx > 0 && dy > 0 ? std::sqrt(dx * dx + dy * dy) : std::max(dx, dy)) - radius;
}

}  // namespace plorx
