/*
 * Draws ten at a time for a veteran and compares each prize with the drop list in the same answer.
 * The 15 rounds go through three areas in turn, which makes 5 * 10 = 50 draws in each and uses up
 * the day's limit that is tested afterwards.
 */
#include <set>

#include "msglottery.pb.h"
#include "Session.h"

namespace plorx::devserver {
namespace {

TEST(ServerLottery, TenDrawsHoldACardAndNothingThatTheDropListLacks) {
  Session me(kVeteransZone);
  for (int round = 0; round < 15; ++round) {
    const int area = round % 3 + 1;
    const auto answer =
        me.ask<MsgAnsLottery>(msgType_Bonus, "opt: 3 area: " + std::to_string(area));
    ASSERT_EQ(answer.item_list_size(), 10);
    std::set<int> types;
    for (const MsgItemUnit& item : answer.item_list()) {
      // Areas count from 1, but their lists from 0.
      EXPECT_TRUE(findIn(answer.lottery_info_list(area - 1).item_list(), &MsgItemUnit::item_id,
                         item.item_id()));
      types.insert(item.item_type());
    }
    // erase() returns 1 only if a card was among the ten. With souls removed as well, area 3 may
    // have nothing left.
    EXPECT_EQ(types.erase(ITEM_TYPE_CARD), 1u);
    types.erase(ITEM_TYPE_YUANSHEN);
    EXPECT_TRUE(area != 3 || types.empty());
  }
  EXPECT_EQ(me.send(msgType_Bonus, "opt: 3 area: 1"), 957) << "fifty draws a day";
  EXPECT_EQ(Session().send(msgType_Bonus, "opt: 2 area: 3"), 26);
}

}  // namespace
}  // namespace plorx::devserver
