/*
 * Checks how far a player is in the guides and what finishing one gives him. `order` brings a role
 * to a certain guide or tip, requests then finish it, and the amounts show whether its prize came
 * once. The sizes of the full lists are read from the guide tables, so they follow the data.
 */
#include "devserver/families/Guide.h"

#include "msgguide.pb.h"
#include "Session.h"
#include "tables/ForceType.h"

namespace plorx::devserver {
namespace {

using testing::ElementsAre;

int current(Session& me) {
  int guide = 0;
  me.with([&](Visit& visit) { guide = currentGuide(visit); });
  return guide;
}

TEST(GuideRules, ANewRoleHasFinishedNothingAndTheVeteranAll) {
  Session me, veteran(kVeteransZone);
  const auto first = me.ask<MsgAnsGuide>(msgType_Guide, "opt: 1");
  EXPECT_TRUE(first.has_guide_info());
  EXPECT_GT(first.next_item_size(), 0);
  EXPECT_EQ(current(me), ForceType_startFight);

  int guides = 0, tips = 0;
  me.with([&](Visit& visit) {
    guides = visit.tables().getGuideMainConfCSVFile().getRows();
    tips = visit.tables().getGuidePromptConfCSVFile().getRows();
  });
  me.order(36);
  // The order went to the new role alone; the veteran must have the full lists without it.
  for (Session* player : {&me, &veteran}) {
    const auto all = player->ask<MsgAnsGuide>(msgType_Guide, "opt: 1");
    EXPECT_EQ(all.guide_info().guide_id_size(), guides);
    EXPECT_EQ(all.guide_info().prompt_list_size(), tips);
    EXPECT_EQ(all.next_item_size(), 0);
  }
}

TEST(GuideRules, APrizeComesBeforeTheAnswerAndOnlyOnce) {
  Session me;
  me.order(msgType_Guide, "23");
  EXPECT_EQ(current(me), ForceType_ObtainJingPo);
  EXPECT_EQ(me.amount(9001), 1);
  me.send(msgType_Guide, "opt: 2 guide_id: 23");
  // The messages with the new items and cards stand before the guide's own answer, so the client
  // knows them when that arrives.
  EXPECT_THAT(me.ids(), ElementsAre(msgType_Napsack, msgType_Card, msgType_Guide));
  EXPECT_EQ(me.ask<MsgAnsGuide>(msgType_Guide, "opt: 2 guide_id: 23").gain_item_size(), 0);
  EXPECT_EQ(me.amount(20002), 10);
  // Guide 7 is not the one he has reached, so it can't be finished out of turn.
  EXPECT_NE(me.send(msgType_Guide, "opt: 2 guide_id: 7"), 0);
}

TEST(GuideRules, ATipGivesOnceWhatItsPopupPromised) {
  Session me;
  me.order(msgType_Guide, "40100");
  MsgAnsGuide promise = me.got<MsgAnsGuide>(msgType_Guide);
  // The popup spreads its prize over two lists; joined, they are checked by one loop.
  promise.mutable_next_item()->MergeFrom(promise.next_aux_item());
  std::map<int, int> wanted;
  for (const auto& item : promise.next_item()) {
    wanted[item.item_id()] = me.amount(item.item_id()) + item.item_num();
  }
  EXPECT_TRUE(wanted.contains(37001));
  // Both requests are repeated and still answer 0, but the amounts below allow for one prize.
  for (const char* opt : {"4", "5", "4", "5"}) {
    EXPECT_EQ(me.send(msgType_Guide, std::string("guide_id: 40100 opt: ") + opt), 0);
  }
  for (const auto& [item, amount] : wanted) EXPECT_EQ(me.amount(item), amount) << item;
}

}  // namespace
}  // namespace plorx::devserver
