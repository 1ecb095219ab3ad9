#pragma once

#include <cstdint>
#include <string_view>

namespace plorx {

// Numbers that follow from a name: the same picture looks the same on every machine.
class Dice {
 public:
  explicit Dice(std::string_view name) {
    for (const char letter : name)
      m_state = (m_state ^ static_cast<uint8_t>(letter)) * 0x100000001B3;
    for (int i = 0; i < 3; ++i) m_state = (m_state ^ (m_state >> 29)) * 0xBF58476D1CE4E5B9;
  }
  // From 0 up to 1.
  float next() {
    m_state = m_state * 6364136223846793005 + 1442695040888963407;
    return static_cast<float>(m_state >> 40) / static_cast<float>(1 << 24);
  }
  float between(float low, float high) { return low + (high - low) * next(); }
  // From 0 up to count - 1.
  int pick(int count) { return static_cast<int>(next() * static_cast<float>(count)); }
  template <class List>
  const auto& oneOf(const List& list) {
    return list[static_cast<size_t>(pick(static_cast<int>(std::size(list))))];
  }

 private:
  uint64_t m_state = 0xCBF29CE484222325;
};

}  // namespace plorx
