/*
 * Gathers what the server offers in its lottery, tasks, gifts, modes and shops over many days, and
 * then holds the table of ways to obtain an item against it. The items are sorted by the module
 * that shows them, and a way counts as true if its item was seen there at least once.
 */
#include <map>
#include <set>

#include "msglottery.pb.h"
#include "msgmountain.pb.h"
#include "msgonline.pb.h"
#include "msgreave.pb.h"
#include "msgseven.pb.h"
#include "msgshop.pb.h"
#include "msgtask.pb.h"
#include "Session.h"
#include "tables/columns/Items.h"
#include "tables/ModuleId.h"

namespace plorx::devserver {
namespace {

// Searches the printed message instead of its fields, so ids are found at any depth and in answers
// of any type. The position moves past each match to its digits, where atoi() stops at the first
// other character.
void addItemsOf(const Message& answer, std::set<int>& items) {
  constexpr std::string_view kItem = "item_id: ";
  const std::string text = answer.DebugString();
  for (size_t at = 0; (at = text.find(kItem, at)) != text.npos;) {
    items.insert(std::atoi(&text[at += kItem.size()]));
  }
}

TEST(ObtainWays, TheItemIsToBeHadWhereTheySendThePlayer) {
  constexpr int kDays = 200, kDaysOfModes = 80, kFirstLevel = 26;
  Session me;
  std::map<int, std::set<int>> offered;
  me.order(6, "100");
  addItemsOf(me.ask<MsgAnsLottery>(msgType_Bonus, "opt: 1"), offered[MODULE_TJYC]);
  const auto tasks = me.ask<MsgAnsTask>(msgType_Task, "opt: 1");
  addItemsOf(tasks.trunk_task(), offered[MODULE_RW_JQ]);
  addItemsOf(tasks.daily_task(), offered[MODULE_RW_MR]);
  addItemsOf(me.ask<MsgAnsSeven>(msgType_Seven, "opt: 1"), offered[MODULE_FL]);
  addItemsOf(me.ask<MsgAnsOnline>(msgType_Online, "opt: 1"), offered[MODULE_FL]);
  for (int day = 0; day < kDays; ++day) {
    if (day < kDaysOfModes) {
      // The level climbs by one a day from 26 and stays at 100 from day 74 on, so offers that
      // depend on it are seen at each step.
      me.order(6, std::to_string(std::min(kFirstLevel + day, 100)));
      addItemsOf(me.ask<MsgAnsMountain>(msgType_Mountain, "opt: 1"), offered[MODULE_PMXS]);
      addItemsOf(me.ask<MsgAnsReave>(msgType_Reave, "opt: 4"), offered[MODULE_DBDH]);
      addItemsOf(me.ask<MsgAnsShop>(msgType_Shop, "opt: 8"), offered[MODULE_XLDP]);
    }
    // The steps add up to 24 hours, so the shop is asked four times a day.
    for (const int hours : {3, 6, 3, 12}) {
      addItemsOf(me.ask<MsgAnsShop>(msgType_Shop, "opt: 1"), offered[MODULE_XLDP]);
      me.now += hours * kHour;
    }
  }
  me.with([&](Visit& visit) {
    for (const Row& row : rowsOf(visit.tables().getObtainWayCSVFile())) {
      for (int column = OW_OWTxt1 + 1; column <= OW_uiFUnc8; column += 2) {
        const auto place = offered.find(row.whole(column));
        // Modules that were not sampled above are passed over, not reported.
        if (place == offered.end()) continue;
        EXPECT_TRUE(place->second.contains(row.whole(0)))
            << row.text(1) << " is not to be had in " << row.text(column - 1);
      }
    }
  });
}

}  // namespace
}  // namespace plorx::devserver
