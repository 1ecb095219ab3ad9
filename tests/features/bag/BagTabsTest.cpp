/*
 * Checks the order of the entries in each bag tab, from item and equipment answers told to the
 * player's data, and the limits of the Stepper that counts amounts. The tab test reads the lists
 * by item_key, while the Stepper test needs no player.
 */
#include "features/bag/BagTabs.h"

#include <gmock/gmock.h>

#include "msgequip.pb.h"
#include "msgknapsack.pb.h"
#include "net/MsgType.h"
#include "runtime/Fill.h"
#include "support/PlayerFixture.h"
#include "ui/Stepper.h"

namespace plorx {
namespace {

using testing::ElementsAre;

std::vector<int> keysOf(BagTab tab) {
  std::vector<int> keys;
  for (const auto& entry : entriesOf(tab)) keys.push_back(entry->item_key);
  return keys;
}

TEST_F(PlayerTest, EachTabOfTheBagHasItsOwnOrder) {
  std::string items = "opt: 1", pieces;
  for (const auto& [id, type, time] : {std::array{21209, 29, 5},
                                       {20003, 14, 5},
                                       {24101, 51, 9},
                                       {21210, 29, 1},
                                       {22001, 21, 5},
                                       {80201, 30, 2}}) {
    items +=
        fill(" item_list { item_info { item_id: %d item_type: %d item_num: 1 } update_time: %d }",
             id, type, time);
  }
  // Keys 1 and 2 differ only in level, which shows how a tie on the same cfg_id is settled. Key 4
  // has a wearer and must appear in no tab.
  for (const auto& [key, id, level, wearer] :
       {std::array{1, 111101, 0, 0}, {2, 111101, 3, 0}, {3, 121101, 0, 0}, {4, 161101, 0, 9003}}) {
    pieces += fill(" equip_info { key_id: %d cfg_id: %d strenth_level: %d is_puton: %d }", key, id,
                   level, wearer);
  }
  answer<MsgAnsKnapsack>(msgType_Napsack, items);
  answer<MsgAnsEquip>(msgType_Equip, "opt: 1 equip_list {" + pieces + " }");

  // Items come before equipment here, the latest update first and the higher id first on a tie:
  // 22001, 21209 and 20003 all have time 5. The other tabs ignore the time, so 21210 from time 1
  // precedes 21209. Only the equipment tab puts the higher level first.
  EXPECT_THAT(keysOf(BagTab::All), ElementsAre(24101, 22001, 21209, 20003, 80201, 21210, 3, 1, 2));
  EXPECT_THAT(keysOf(BagTab::Equipment), ElementsAre(3, 2, 1));
  EXPECT_THAT(keysOf(BagTab::Materials), ElementsAre(24101, 21210, 21209, 20003));
  EXPECT_THAT(keysOf(BagTab::Consumables), ElementsAre(80201, 22001));
}

TEST(Stepper, StaysBetweenOneAndItsLimit) {
  // A stepper starts at 1, or at 0 when the limit is 0, and then neither button works. In the last
  // row, + gives 2, the first - gives 1 and the second changes nothing.
  const struct {
    int limit;
    std::string_view presses;
    int count;
    bool plus, minus;
  } kCases[] = {{0, "+>-", 0, false, false}, {1, ">", 1, false, false}, {2, "", 1, true, false},
                {2, "+++", 2, false, true},  {9, ">-", 8, true, true},  {9, "+--", 1, true, false}};
  for (const auto& each : kCases) {
    Stepper stepper(each.limit);
    for (const char press : each.presses) {
      press == '+' ? stepper.add() : press == '-' ? stepper.subtract() : stepper.toLimit();
    }
    EXPECT_EQ(std::tuple(stepper.count(), stepper.canAdd(), stepper.canSubtract()),
              std::tuple(each.count, each.plus, each.minus))
        << each.limit << each.presses;
  }
}

}  // namespace
}  // namespace plorx
