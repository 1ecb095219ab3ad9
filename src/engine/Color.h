/*
 * A colour of four bytes, opaque white unless told otherwise, with the arithmetic for tinting and
 * greying.
 */
#pragma once

#include <cstdint>

namespace plorx {

struct Color {
  uint8_t r = 255, g = 255, b = 255, a = 255;
  friend bool operator==(const Color&, const Color&) = default;

  static constexpr Color rgb(uint32_t value, uint8_t alpha = 255) {
    // The casts keep the low byte: 0x102030 gives 16, 32, 48.
    return {static_cast<uint8_t>(value >> 16), static_cast<uint8_t>(value >> 8),
            static_cast<uint8_t>(value), alpha};
  }
  // As bright, without a hue.
  Color grey() const {
    const auto light = static_cast<uint8_t>((r * 299 + g * 587 + b * 114) / 1000);
    return {light, light, light, a};
  }
  // Each part times the other's, 255 being one.
  Color operator*(Color o) const {
    // Adding 127 rounds to the nearest: 255 times 128 gives 128 again.
    const auto mul = [](int x, int y) { return static_cast<uint8_t>((x * y + 127) / 255); };
    return {mul(r, o.r), mul(g, o.g), mul(b, o.b), mul(a, o.a)};
  }
};

}  // namespace plorx
