/*
 * An eight-bit RGBA colour with its arithmetic, all by value: unpacking from a number, greying,
 * turning the hue and tinting. Alpha passes through greying and turning as it is; only the product
 * changes it.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace plorx {

struct Color {
  uint8_t r = 255, g = 255, b = 255, a = 255;
  friend bool operator==(const Color&, const Color&) = default;

  static constexpr Color rgb(uint32_t value, uint8_t alpha = 255) {
    return {static_cast<uint8_t>(value >> 16), static_cast<uint8_t>(value >> 8),
            static_cast<uint8_t>(value), alpha};
  }
  // As bright, without a hue.
  Color grey() const {
    // The weights add up to 1000, so white stays 255 and nothing overflows a byte. Pure red gives
    // 76.
    const auto light = static_cast<uint8_t>((r * 299 + g * 587 + b * 114) / 1000);
    return {light, light, light, a};
  }
  // Turned on the colour circle, as bright as before.
  Color turned(float degrees) const {
    const float angle = degrees * 3.14159265f / 180, c = std::cos(angle), s = std::sin(angle);
    // Each row's factors add up to one at any angle, so greys stay grey. Strong colours can leave
    // 0 to 255, hence the clamp before the cast.
    const auto part = [&](float x, float y, float z) {
      return static_cast<uint8_t>(std::clamp(x * r + y * g + z * b + 0.5f, 0.f, 255.f));
    };
    return {part(0.213f + 0.787f * c - 0.213f * s, 0.715f - 0.715f * c - 0.715f * s,
                 0.072f - 0.072f * c + 0.928f * s),
            part(0.213f - 0.213f * c + 0.143f * s, 0.715f + 0.285f * c + 0.14f * s,
                 0.072f - 0.072f * c - 0.283f * s),
            part(0.213f - 0.213f * c - 0.787f * s, 0.715f - 0.715f * c + 0.715f * s,
                 0.072f + 0.928f * c + 0.072f * s),
            a};
  }
  // Each part times the other's, 255 being one.
  Color operator*(Color o) const {
    // Adding 127 rounds to the nearest: 128 times 128 gives 64.
    const auto mul = [](int x, int y) { return static_cast<uint8_t>((x * y + 127) / 255); };
    return {mul(r, o.r), mul(g, o.g), mul(b, o.b), mul(a, o.a)};
  }
};

}  // namespace plorx
