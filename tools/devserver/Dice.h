#pragma once

#include <cstdint>
#include <initializer_list>
#include <iterator>

namespace plorx::devserver {

// Numbers that look random and follow from a few others, the same on every machine: for what must
// come out alike when asked again, such as Dice({gid, day}) for the goods of a day.
class Dice {
 public:
  explicit Dice(std::initializer_list<int64_t> seeds) {
    for (const int64_t seed : seeds) m_state = next() ^ static_cast<uint64_t>(seed);
  }

  // From 0 to sides - 1.
  int roll(int sides) { return static_cast<int>(next() % static_cast<uint64_t>(sides)); }
  int between(int least, int most) { return least + roll(most - least + 1); }
  template <class List>
  auto pick(const List& list) {
    return list[roll(static_cast<int>(std::size(list)))];
  }
  template <class List>
  void shuffle(List& list) {
    for (int left = static_cast<int>(std::size(list)); left > 1; --left) {
      std::iter_swap(std::begin(list) + left - 1, std::begin(list) + roll(left));
    }
  }

 private:
  uint64_t next() {
    uint64_t bits = m_state += 0x9e3779b97f4a7c15;
    bits = (bits ^ (bits >> 30)) * 0xbf58476d1ce4e5b9;
    bits = (bits ^ (bits >> 27)) * 0x94d049bb133111eb;
    return bits ^ (bits >> 31);
  }

  uint64_t m_state = 0;
};

}  // namespace plorx::devserver
