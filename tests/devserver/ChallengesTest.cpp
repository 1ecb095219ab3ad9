/*
 * Checks the city defence, the endless defence, the remains and the mountain through a Session
 * whose clock the tests move. Most tests define a small ask or send helper that fixes the message
 * id and then play a run in the order the server demands: begin, fight, report the result. Adding
 * kDay to me.now renews tries, ends a run left open and brings prizes by mail. Records and
 * opponents are in places written straight into the Visit, so that a late stage or a weak opponent
 * is there at once.
 */
#include <fmt/format.h>

#include "devserver/Calendar.h"
#include "devserver/Crowd.h"
#include "msgactivity.pb.h"
#include "msggoddess.pb.h"
#include "msginfdefend.pb.h"
#include "msgmail.pb.h"
#include "msgmountain.pb.h"
#include "net/MsgType.h"
#include "Session.h"

namespace plorx::devserver {
namespace {

TEST(CityDefence, TriesAreTakenWithTheResultAndBoughtAtRisingPrices) {
  Session me(kVeteransZone);
  const auto ask = [&](const char* request) {
    return me.ask<MsgAnsActivity>(msgType_EventDefense, request);
  };
  // A result without a fight begun before it is refused.
  EXPECT_NE(me.send(msgType_EventDefense, "opt: 5 num: 1 event_result { result: 1 }"), 0);
  // The count is still 2 after the first opt 3 and drops to 1 only once a result has been
  // reported, so beginning a fight takes no try by itself.
  for (const int left : {2, 1}) {
    EXPECT_EQ(ask("opt: 3").challenge_num(), left);
    EXPECT_EQ(ask("opt: 5 num: 3 event_result { result: 0 }").most_num(), 1);
  }
  EXPECT_EQ(me.send(msgType_EventDefense, "opt: 1"), 501);
  const int gold = me.amount(kGold);
  // No try is left at this point, so three purchases lead from 0 to 3. Together they cost 300
  // gold, and the fourth is refused.
  for (const int left : {1, 2, 3}) EXPECT_EQ(ask("opt: 12").challenge_num(), left);
  EXPECT_EQ(me.amount(kGold), gold - 300);
  EXPECT_EQ(me.send(msgType_EventDefense, "opt: 12"), 402);
  me.now += kDay;
  // The three bought tries were not used, yet the new day starts with 2 and not with 5.
  EXPECT_EQ(ask("opt: 4").challenge_num(), 2);
}

TEST(EndlessDefence, TodaysBestIsTomorrowsSweepAndTheLastStageEndsIt) {
  Session me(kVeteransZone);
  const auto ask = [&](const char* request) {
    return me.ask<MsgAnsInfDefend>(msgType_EndLessDefense, request);
  };
  ask("opt: 3 area_index: 1");
  ask("opt: 7");
  EXPECT_EQ(ask("opt: 6 result { result: 1 }").swap_limit(), 8);
  me.now += kDay;
  // A run belongs to the day it was begun on. Opt 3 has to begin a new one before these requests
  // work again.
  for (const char* late : {"opt: 5", "opt: 7"}) {
    EXPECT_EQ(me.send(msgType_EndLessDefense, late), 608) << "the run was yesterday's";
  }
  EXPECT_EQ(ask("opt: 3 area_index: 4").swap_limit(), 9);

  // The record is set directly, so that a single win is enough to reach the end of the run, which
  // status 2 shows.
  me.with([](Visit& visit) { visit.number("endless.record") = 100; });
  ask("opt: 7");
  EXPECT_EQ(ask("opt: 6 result { result: 1 }").role_info().status(), 2);
  const MsgAnsInfDefend ranked = ask("opt: 2");
  EXPECT_EQ(ranked.role_info().kill_rank(), 1);
  ASSERT_EQ(ranked.rank().get_rank_size(), 20);
  EXPECT_EQ(ranked.rank().get_rank(0).role_gid(), me.gid);
}

TEST(EndlessDefence, WhoComesLateSweepsAttackersOfHalfHisLevel) {
  Session me;
  me.order(6, "60");
  me.send(msgType_EndLessDefense, "opt: 3 area_index: 1");
  const auto answer = me.ask<MsgAnsInfDefend>(msgType_EndLessDefense, "opt: 7");
  // A player who comes with no earlier run already stands at 8 after his first opt 7. The level of
  // 32 is near half of the 60 given above.
  EXPECT_EQ(answer.role_info().current(), 8);
  EXPECT_EQ(answer.monster_show().monster_level(), 32);
}

TEST(EndlessDefence, BothRankingsPayOnceAfterMidnight) {
  Session me(kVeteransZone);
  // Lets a day pass, looks in with opt 1 and counts the mails that hold exactly 120 gold. A mail
  // counts once however many items it has. Mails of earlier days are still in the list, so only
  // the difference between two calls tells what a day has brought.
  const auto firstPrizesAfterADay = [&] {
    me.now += kDay;
    me.send(msgType_EndLessDefense, "opt: 1");
    int count = 0;
    me.with([&](Visit& visit) {
      for (const MsgMailUnit& mail : visit.state<MsgAnsMail>().system_list()) {
        count += std::ranges::any_of(mail.item_list(), [](const MsgItemUnit& item) {
          return item.item_id() == kGold && item.item_num() == 120;
        });
      }
    });
    return count;
  };
  const int before = firstPrizesAfterADay();
  me.with([](Visit& visit) { visit.number("endless.record") = 50; });
  me.send(msgType_EndLessDefense, "opt: 3 area_index: 4");
  me.send(msgType_EndLessDefense, "opt: 7");
  // The two mails are one from each ranking. The second day, with no new run, must add none.
  EXPECT_EQ(firstPrizesAfterADay(), before + 2);
  EXPECT_EQ(firstPrizesAfterADay(), before + 2);
}

TEST(Challenges, ADefeatCountsAsAFightToo) {
  Session me(kVeteransZone);
  const MsgMountainData stage =
      me.ask<MsgAnsMountain>(msgType_Mountain, "opt: 1").mountain_info().mountain_data();
  // Doubled braces come out of fmt as single ones, which the protobuf text needs around nested
  // fields.
  const std::string alone = fmt::format("opt: 3 team_info {{ card_list {{ id: {} }} }}",
                                        stage.matrix_hp_list().card_list(0).id());
  // An enemy left with 1 point of health and no result given makes this fight a defeat.
  const std::string lost =
      fmt::format("opt: 4 fight {{ enemy_status_list {{ id: {} afterhp: 1 }} }}",
                  stage.enemy_hp_list().card_list(0).id());
  // Each row is a whole fight that ends in defeat, with its requests in the order they must be
  // sent. Both defences count towards the same deed, so the check compares with the count taken
  // just before and not with a fixed number.
  const struct {
    Deed deed;
    int id;
    std::vector<std::string> requests;
  } fights[] = {
      {deed::defenseFought,
       msgType_EventDefense,
       {"opt: 1", "opt: 5 num: 1 event_result { result: 0 }"}},
      {deed::defenseFought,
       msgType_EndLessDefense,
       {"opt: 3 area_index: 1", "opt: 7", "opt: 6 result { result: 0 }"}},
      {deed::remainsFought,
       msgType_EventRemains,
       {"opt: 1", "opt: 3 type: 1 card_no: 1", "opt: 4 type: 1 atk_info { fight_result: 0 }"}},
      {deed::mountainFought, msgType_Mountain, {alone, "opt: 7 id: 4", lost}},
  };
  for (const auto& fight : fights) {
    int before = 0;
    me.with([&](Visit& visit) { before = visit.today(fight.deed); });
    for (const std::string& request : fight.requests) {
      EXPECT_EQ(me.send(fight.id, request), 0) << request;
    }
    me.with([&](Visit& visit) { EXPECT_EQ(visit.today(fight.deed), before + 1) << fight.id; });
  }
}

TEST(Remains, OnlyTheDaysFirstResetIsFree) {
  Session me(kVeteransZone);
  const auto send = [&](const std::string& request) {
    return me.send(msgType_EventRemains, "type: 1 " + request);
  };
  // Wins card by card until opt 3 is refused, which means the run is over. A reset is refused
  // while something is still to be collected, so opt 8 and opt 9 come first. The flag is read from
  // the answer to the last of them.
  const auto finishRun = [&] {
    send("opt: 1");
    while (send("opt: 3 card_no: 1") == 0) send("opt: 4 atk_info { fight_result: 1 }");
    EXPECT_NE(send("opt: 2"), 0) << "boxes and award wait";
    send("opt: 8 soul_num: 1");
    send("opt: 9");
    return me.got<MsgAnsGoddess>(msgType_EventRemains).goddess_info(0).reset_flag();
  };
  // The first reset is free, the second costs 50 gold and the third is refused. The flag is 2
  // before both of the later ones, so the code alone shows that none is left.
  const struct {
    int flag, code, price;
  } resets[] = {{1, 0, 0}, {2, 0, 50}, {2, 1400, 0}};
  for (const auto& reset : resets) {
    EXPECT_EQ(finishRun(), reset.flag);
    const int gold = me.amount(kGold);
    EXPECT_EQ(send("opt: 2"), reset.code);
    EXPECT_EQ(me.amount(kGold), gold - reset.price);
  }
}

TEST(Mountain, ADefeatLeavesBothSidesAsTheyWere) {
  Session me(kVeteransZone);
  const auto ask = [&](const std::string& request) {
    return me.ask<MsgAnsMountain>(msgType_Mountain, request).mountain_info().mountain_data();
  };
  EXPECT_EQ(me.send(msgType_Mountain, "opt: 7 id: 4"), 1401) << "one of his team has fallen";
  const int own = ask("opt: 1").matrix_hp_list().card_list(0).id();
  ask(fmt::format("opt: 3 team_info {{ card_list {{ id: {} }} }}", own));
  const MsgCommTeam enemies = ask("opt: 7 id: 4").enemy_hp_list();
  const int fallen = enemies.card_list(0).id(), hurt = enemies.card_list(1).id();
  // The ids 10180 and 10181 stand for cards that neither side has in this fight. They must be
  // ignored: each side is expected to keep one entry, with 700 and 500 points and not 5. The enemy
  // reported with 0 has to be gone from the next fight.
  ask(fmt::format(
      "opt: 4 fight {{ result: 0 matrix_hp_list {{ id: {} afterhp: 700 angry: 9 }} "
      "matrix_hp_list {{ id: 10180 afterhp: 5 }} enemy_status_list {{ id: {} afterhp: 0 }} "
      "enemy_status_list {{ id: {} afterhp: 500 }} enemy_status_list {{ id: 10181 afterhp: 5 }} }}",
      own, fallen, hurt));

  const MsgMountainData next = ask("opt: 7 id: 4");
  ASSERT_EQ(next.matrix_hp_list().card_list_size(), 1);
  EXPECT_EQ(next.matrix_hp_list().card_list(0).afterhp(), 700);
  EXPECT_EQ(next.matrix_hp_list().card_list(0).angry(), 9);
  ASSERT_EQ(next.enemy_hp_list().card_list_size(), 1);
  EXPECT_EQ(next.enemy_hp_list().card_list(0).id(), hurt);
  ASSERT_EQ(next.enemy_status_list_size(), 1);
  EXPECT_EQ(next.enemy_status_list(0).afterhp(), 500);

  me.send(msgType_Mountain, "opt: 12 add_index: 3");
  // 700 * 1.15 = 805, so the bonus works on the health left after the defeat.
  EXPECT_EQ(ask("opt: 1").matrix_hp_list().card_list(0).afterhp(), 805) << "15 % more health";
}

TEST(Mountain, WhoHasNotSetOutFindsTheEqualsOfToday) {
  Session me(kVeteransZone);
  const auto firstPower = [&] {
    const auto told = me.ask<MsgAnsMountain>(msgType_Mountain, "opt: 1");
    return told.mountain_info().mountain_data().role_info().fight();
  };
  me.order(msgType_Mountain, "1");
  // The answer is not needed. Asking first lets the server settle on today's opponents before the
  // list is overwritten.
  firstPower();
  me.with([](Visit& visit) {
    // All 15 places get the same opponent, taken from the low end of the crowd.
    visit.list("mountain.opponents").assign(15, visit.crowd().near(0, 1).front()->gid);
  });
  const int weak = firstPower();
  me.now += kDay;
  // More than twice the planted power can only come from a list drawn anew on the next day.
  EXPECT_GT(firstPower(), 2 * weak);
}

TEST(Mountain, OpponentsGrowStrongerUpToTheTop) {
  Session me(kVeteransZone);
  std::vector<int> powers;
  MsgAnsMountain told = me.ask<MsgAnsMountain>(msgType_Mountain, "opt: 2");
  while (me.send(msgType_Mountain, fmt::format("opt: 7 id: {}", told.id())) == 0) {
    // The reference points into told, so told may be replaced only after won has been built from
    // the stage.
    const MsgMountainData& stage = told.mountain_info().mountain_data();
    powers.push_back(stage.role_info().fight());
    // The win is reported with the player's cards exactly as the server listed them, so no health
    // is lost from stage to stage. The message is put into the request as text.
    MsgBattleUnit won;
    won.set_result(1);
    *won.mutable_matrix_hp_list() = stage.matrix_hp_list().card_list();
    told = me.ask<MsgAnsMountain>(msgType_Mountain, "opt: 4 fight {" + won.DebugString() + "}");
  }
  ASSERT_EQ(powers.size(), 15u);
  const int own = told.mountain_info().mountain_data().matrix_hp_list().equip_info().fighting();
  // The player's own power lies between that of the first and the last opponent; the steps between
  // them are not compared.
  EXPECT_LT(powers.front(), own);
  EXPECT_GT(powers.back(), own);
  EXPECT_EQ(told.id(), 16);
  EXPECT_EQ(told.mountain_info().award_list(4).state(), 1);
}

}  // namespace
}  // namespace plorx::devserver
