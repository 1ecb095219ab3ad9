#pragma once

#include <array>
#include <span>

namespace plorx {

// Sounds that are too loud together would be cut off by the device. This turns all of them down for
// that moment, so gently that one hears them softer, not otherwise. What comes out is one block
// late, since the gain has to fall before the loud place.
class Limiter {
 public:
  static constexpr float kLoudest = 0.97f;
  static constexpr size_t kBlock = 512;  // samples: 6 ms in stereo

  // In place; whole blocks.
  void limit(std::span<float> samples);

 private:
  void limitBlock(std::span<float, kBlock> block);

  std::array<float, kBlock> m_late{};
  float m_allowed = 1;  // the greatest gain for the late block
  float m_gain = 1;     // at its beginning
};

}  // namespace plorx
