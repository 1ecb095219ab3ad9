/*
 * Checks two pure rules of the friend screens, with no player or server state: how a wanted page
 * number is fitted to the entries there are, and how many aid slots a role has open.
 */
#include "features/friends/FriendRules.h"

#include <gtest/gtest.h>

namespace plorx {
namespace {

TEST(FriendRules, OnlyPagesThatExistAreShown) {
  // The page array holds number, total, index of the first entry and count. With 11 entries page 2
  // starts at index 10 and holds 1. A wanted page outside the range moves to the nearest one, 0 to
  // 1 and 9 to 3, and an empty list gives page 0 of 0.
  constexpr struct {
    int entries, wanted;
    std::array<int, 4> page;
  } kCases[] = {{0, 1, {0, 0, 0, 0}},
                {10, 2, {1, 1, 0, 10}},
                {11, 2, {2, 2, 10, 1}},
                {11, 0, {1, 2, 0, 10}},
                {30, 9, {3, 3, 20, 10}}};
  for (const auto& list : kCases) {
    const FriendPage page = FriendPage::of(list.entries, list.wanted);
    EXPECT_EQ((std::array{page.number, page.total, page.first, page.count}), list.page);
  }
}

TEST(FriendRules, EitherLevelOpensAnAidSlot) {
  // The cases sit on the borders: level 50 or vip 1 opens the second slot, level 80 or vip 5 the
  // third. Vip 4 with level 79 misses both conditions for the third and stays at 2.
  constexpr struct {
    int vip, level, open;
  } kCases[] = {{0, 49, 1}, {0, 50, 2}, {1, 1, 2}, {4, 79, 2}, {0, 80, 3}, {5, 1, 3}};
  for (const auto& role : kCases) {
    EXPECT_EQ(std::ranges::count_if(
                  kAidSlots, [&](const auto& slot) { return slot.isOpen(role.vip, role.level); }),
              role.open);
  }
}

}  // namespace
}  // namespace plorx
