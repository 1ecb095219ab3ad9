#pragma once

#include <algorithm>
#include <array>

namespace plorx {

// Ten players of a list. Pages count from 1; an empty list is at page 0 of 0.
struct FriendPage {
  static constexpr int kSize = 10;

  int number, total;
  int first, count;  // its entries, from 0

  // The page nearest to the wanted one.
  static constexpr FriendPage of(int entries, int wanted) {
    if (entries == 0) return {};
    const int total = (entries + kSize - 1) / kSize;
    const int number = std::clamp(wanted, 1, total);
    const int first = (number - 1) * kSize;
    return {number, total, first, std::min(kSize, entries - first)};
  }
};

// A place for a lent card opens with either level.
struct AidSlotRule {
  int vip, level;

  constexpr bool isOpen(int ownVip, int ownLevel) const {
    return ownVip >= vip || ownLevel >= level;
  }
};
inline constexpr std::array<AidSlotRule, 3> kAidSlots{{{0, 0}, {1, 50}, {5, 80}}};

}  // namespace plorx
