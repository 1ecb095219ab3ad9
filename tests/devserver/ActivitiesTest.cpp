/*
 * Tries the timed events, gifts, the recharge ranking and the carnival by sending requests and
 * moving the clock. Each test has a Session of its own, so no purchase and no date reaches the
 * next one. A typical course is a top-up by msgType_Vip, a claim, and a look at the code: 0 is
 * granted, 603 is taken as often as allowed, 607 is not open to him, and 608 comes when the event
 * is over.
 */
#include "msgactred.pb.h"
#include "msgcarnival.pb.h"
#include "msgdayscharge.pb.h"
#include "msgmail.pb.h"
#include "Session.h"

namespace plorx::devserver {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

// The plain auto return makes a copy, so the list outlives the answer that it was read from.
auto running(Session& me) { return me.ask<MsgAnsActRed>(msgType_ActRed, "opt: 2").valid_list(); }

TEST(ActivitiesTest, EventsEndAndBeginAnewButForThoseOfANewServer) {
  Session me;
  EXPECT_EQ(running(me).size(), 20) << "no boosts yet";
  me.send(msgType_Vip, "opt: 4 charge_id: 4");
  EXPECT_THAT(me.ask<MsgAnsActRed>(msgType_ActRed, "opt: 1").red_list(), Contains(4));
  EXPECT_EQ(me.send(msgType_Recharge, "opt: 2 index: 1"), 0);
  // The same claim again is told apart from steps that he has not reached: 603 here, 607 for index
  // 3 and also for an index as high as 99.
  EXPECT_EQ(me.send(msgType_Recharge, "opt: 2 index: 1"), 603);
  EXPECT_EQ(me.send(msgType_Recharge, "opt: 2 index: 3"), 607);
  EXPECT_EQ(me.send(msgType_Recharge, "opt: 2 index: 99"), 607);

  // After a week only three events still run, and the recharge event answers 608 whatever he has
  // paid.
  me.now += 7 * kDay;
  EXPECT_THAT(running(me), ElementsAre(2, 3, 11));
  EXPECT_EQ(me.send(msgType_Recharge, "opt: 2 index: 2"), 608);

  me.now += kDay;
  EXPECT_EQ(running(me).size(), 16);
  EXPECT_THAT(running(me), Not(Contains(9)));
  // The code is 607 and not 603: the new round remembers neither the old claim nor the old top-up.
  // Only a fresh purchase opens the first step again.
  EXPECT_EQ(me.send(msgType_Recharge, "opt: 2 index: 1"), 607);
  me.send(msgType_Vip, "opt: 4 charge_id: 4");
  EXPECT_EQ(me.send(msgType_Recharge, "opt: 2 index: 1"), 0);
  const auto days = me.ask<MsgAnsDaysCharge>(msgType_Recharge_Continu, "opt: 1");
  EXPECT_EQ(days.day(), 1);
  EXPECT_EQ(days.award_list_size(), 1);
}

TEST(ActivitiesTest, ATopUpCountsForEachGiftThatItIsEnoughForUpToTheirLimits) {
  Session me;
  // Three top-ups for a limit of two claims, so the third claim fails by the limit (603) and not
  // for want of a top-up. The third gift asks for more than one of them pays and stays at 607.
  for (int i = 0; i < 3; ++i) me.send(msgType_Vip, "opt: 4 charge_id: 4");
  for (const int gift : {1, 2}) {
    for (const int code : {0, 0, 603}) {
      EXPECT_EQ(me.send(msgType_Giftcharge, fmt::format("opt: 2 index: {}", gift)), code);
    }
  }
  EXPECT_EQ(me.send(msgType_Giftcharge, "opt: 2 index: 3"), 607);
}

TEST(ActivitiesTest, WhatHeHasEarnedAndNotTakenComesByLetterWhenItEnds) {
  Session me;
  me.send(msgType_Vip, "opt: 4 charge_id: 4");
  EXPECT_EQ(me.send(msgType_Giftcharge, "opt: 2 index: 1"), 0);
  // Adds up, item by item, what the letters beginning with 活动 hold, so it does not matter over how
  // many letters the rewards are spread.
  const auto rewards = [&] {
    std::map<int, int> sums;
    me.with([&](Visit& visit) {
      for (const auto& mail : visit.state<MsgAnsMail>().system_list()) {
        if (!mail.mail_content().starts_with("活动")) continue;
        for (const auto& item : mail.item_list()) sums[item.item_id()] += item.item_num();
      }
    });
    return sums;
  };
  me.now += 20 * kDay;
  me.send(msgType_Mail, "opt: 10");
  EXPECT_EQ(rewards().at(80252), 5) << "of the second gift, which he has not taken";
  // The first letter still counts in the sum, so a second payment would make it 10.
  me.now += 20 * kDay;
  me.send(msgType_Mail, "opt: 10");
  EXPECT_EQ(rewards().at(80252), 5) << "once";
}

TEST(ActivitiesTest, OnlyTheOwnBandCanBeClaimedAndOnlyAfterTheEnd) {
  Session me;
  me.send(msgType_Vip, "opt: 4 charge_id: 9");
  EXPECT_EQ(me.send(msgType_Rechagre_Rank, "opt: 2 index: 1"), 607);
  // The ranking is closed by now. Band 2 is still refused, as he stands in band 1, and the claim
  // that was too early before is granted.
  me.now += 3 * kDay;
  EXPECT_EQ(me.send(msgType_Rechagre_Rank, "opt: 2 index: 2"), 607);
  EXPECT_EQ(me.send(msgType_Rechagre_Rank, "opt: 2 index: 1"), 0);
}

TEST(ActivitiesTest, TheCarnivalsOfferCannotBeClaimedForNothing) {
  Session me(kVeteransZone);
  // The same index is refused as a free reward by opt 2 and sold by opt 3, which must take the
  // price of 2500.
  EXPECT_EQ(me.send(msgType_Carnival, "opt: 2 index: 1"), 607);
  EXPECT_EQ(me.send(msgType_Carnival, "opt: 3 index: 46"), 607) << "its day has not come";
  const int gold = me.amount(kGold);
  EXPECT_EQ(me.send(msgType_Carnival, "opt: 3 index: 1"), 0);
  EXPECT_EQ(me.amount(kGold), gold - 2500);
}

TEST(ActivitiesTest, TheCarnivalCountsWhatIsDoneInOtherModes) {
  constexpr int kBoardTask = 67, kRaidTask = 81;
  Session me(kVeteransZone);
  me.now += 3 * kDay;
  // Tasks are numbered from 1 and the list from 0, so task 67 is award_list(66).
  const auto progressOf = [&](int task) {
    const auto carnival = me.ask<MsgAnsCarnival>(msgType_Carnival, "opt: 1");
    return carnival.award_list(task - 1).current_process();
  };

  EXPECT_EQ(me.send(msgType_Carnival, "opt: 2 index: 55"), 0) << "he is among the best 50";
  EXPECT_EQ(me.send(msgType_Carnival, "opt: 2 index: 56"), 607) << "but not the best 20";

  // Read before the board is played, because a veteran may have progress already; only the step of
  // one is tested.
  const int boards = progressOf(kBoardTask);
  me.order(msgType_Explore, "1,10");
  me.send(msgType_Explore, "opt: 3 id: 2");
  me.send(msgType_Explore, "opt: 7 id: 2 event_type: 10 event_result: 1");
  me.send(msgType_Explore, "opt: 8 id: 2");
  EXPECT_EQ(progressOf(kBoardTask), boards + 1);

  me.send(msgType_Cave, "opt: 1");
  const int raids = progressOf(kRaidTask);
  // Asserted, since the result sent next means nothing unless this raid has begun.
  ASSERT_EQ(me.send(msgType_Cave, "opt: 8 obj_index: 1"), 0);
  me.send(msgType_Cave, "opt: 9 obj_index: 1 battle_info { result: 1 }");
  EXPECT_EQ(progressOf(kRaidTask), raids + 1);
}

}  // namespace
}  // namespace plorx::devserver
