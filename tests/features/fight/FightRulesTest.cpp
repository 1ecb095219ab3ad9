/*
 * Checks the pure calculations behind the fight screens, each with a table of inputs and expected
 * results: clock text, speed choice, merged rewards and the moving experience bar. No stage or
 * singleton is involved, so the tests can run in any order.
 */
#include "features/fight/FightRules.h"

#include <gtest/gtest.h>

#include "msgcomm.pb.h"
#include "player/ItemTypes.h"

namespace plorx {
namespace {

TEST(FightRules, TheClockRoundsUpAndHasNoHours) {
  // 59.01 is rounded up to 60 seconds before it is split into minutes; a full hour wraps to 00:00.
  const std::pair<double, const char*> cases[] = {{90, "01:30"},  {89.2, "01:30"}, {59.01, "01:00"},
                                                  {600, "10:00"}, {0, "00:00"},    {3600, "00:00"}};
  for (const auto& [seconds, text] : cases) EXPECT_EQ(clockText(seconds), text) << seconds;
}

TEST(FightRules, SpeedNeedsALevelOrAVip) {
  // Level 5 or a VIP opens speed 1, but speed 2 needs a VIP even at level 99. A refusal gives
  // speed 0 and a text to show.
  const struct {
    int speed, level, vip;
    SpeedChoice next;
  } cases[] = {
      {0, 4, 0, {0, "txt_tip4teamlv_open"}}, {0, 5, 0, {1}}, {0, 1, 1, {1}},
      {1, 99, 0, {0, "txt_tip4auto_fight"}}, {1, 1, 1, {2}}, {2, 1, 0, {0}},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(nextSpeed(c.speed, c.level, c.vip), c.next) << c.speed << " at level " << c.level;
  }
}

TEST(FightRules, RewardsMergeFromTheLastButEquipmentDoesNot) {
  const auto item = [](int id, int type, int count, int key = 0) {
    MsgItemUnit unit;
    unit.set_item_id(id);
    unit.set_item_type(type);
    unit.set_item_num(count);
    unit.set_equip_key(key);
    return unit;
  };
  constexpr int kPiece = ITEM_TYPE_NECKLACE, kOther = kPiece + 1;
  // Read from the back: id 0 is skipped, then 2 + 5 of item 3 make 7. Types up to kPiece keep one
  // entry per piece, with its key.
  const std::pair<std::vector<MsgItemUnit>, std::vector<ShownReward>> cases[] = {
      {{item(3, kOther, 5), item(70, kPiece, 1, 8), item(3, kOther, 2), item(0, kOther, 9)},
       {{3, 7, 0}, {70, 1, 8}}},
      {{item(70, kPiece, 1, 8), item(70, kPiece, 1, 9)}, {{70, 1, 9}, {70, 1, 8}}},
  };
  for (const auto& [items, shown] : cases) EXPECT_EQ(mergeRewards(items), shown);
}

TEST(FightRules, AnExperienceBarWrapsForEachLevelAndStopsOnItsTarget) {
  // The bar gains 100 points a second: 80 + 125 = 205 wraps twice and gives level 11 at 5. A
  // target behind the start is taken at once.
  const struct {
    CardExperience from, target;
    double seconds;
    CardExperience at;
  } cases[] = {
      {{9, 80}, {11, 30}, 0.125, {9, 92.5}}, {{9, 80}, {11, 30}, 0.25, {10, 5}},
      {{9, 80}, {11, 30}, 1.25, {11, 5}},    {{9, 80}, {11, 30}, 1.5, {11, 30}},
      {{3, 90}, {5, 20}, 1.5, {5, 20}},      {{7, 65}, {7, 40}, 0.01, {7, 40}},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(advanceExperience(c.from, c.target, c.seconds), c.at) << c.seconds;
  }
}

}  // namespace
}  // namespace plorx
