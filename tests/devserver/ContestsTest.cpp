/*
 * Plays the arena and the plunder through a Session and checks ranks, logs, the shop, the hours of
 * play and the letters with prizes. A fight takes two requests: the first asks for leave to
 * challenge an opponent, the second reports the result. Requests are written as protobuf text, and
 * the tests set me.now themselves, so that days pass at once. Prizes are read from the mails,
 * either in the player's state or in the answer to a mail request.
 */
#include "devserver/Crowd.h"
#include "msgarena.pb.h"
#include "msgfightrecord.pb.h"
#include "msgmail.pb.h"
#include "msgotherinfo.pb.h"
#include "msgreave.pb.h"
#include "Session.h"

namespace plorx::devserver {
namespace {

MsgAnsArena arena(Session& me, const std::string& request) {
  return me.ask<MsgAnsArena>(msgType_Arena, request);
}

// With opt 10 the text asks for leave to fight gid, with opt 4 it reports that fight as won; the
// result stands in both.
std::string against(int opt, int gid) {
  return "opt: " + std::to_string(opt) + " atk_info { result: 1 gid: " + std::to_string(gid) + " }";
}

TEST(Arena, AWinnerClimbsToTheTopAndStillHasChallengers) {
  Session me(kVeteransZone);
  MsgAnsArena seen = arena(me, "opt: 1");
  while (seen.arena_info().rank_no() > 1) {
    const MsgTargetUnit best = seen.target_list(0);
    ASSERT_EQ(me.send(msgType_Arena, against(10, best.gid())), 0);
    seen = arena(me, against(4, best.gid()));
    ASSERT_EQ(seen.arena_info().rank_no(), best.rank_no());
    EXPECT_EQ(seen.history_info().item_list_size(), 2);
    // No time has passed since the fight, so the next challenge is refused; the hour added below
    // ends the wait.
    EXPECT_EQ(me.send(msgType_Arena, against(10, seen.target_list(0).gid())), 1100);
    me.now += kHour;
  }
  ASSERT_EQ(seen.target_list_size(), 5);
  const int last = seen.target_list(4).gid();
  // He holds rank 1 himself, so the five opponents have the ranks 2 to 6.
  EXPECT_EQ(seen.target_list(4).rank_no(), 6);
  EXPECT_EQ(me.send(msgType_Arena, against(10, me.gid)), 1103);
  // The last two requests for leave were refused, so no fight is open to which this result could
  // belong.
  EXPECT_EQ(arena(me, against(4, last)).battle_result(), 1) << "a result without leave";

  me.send(msgType_Arena, against(10, last));
  seen = arena(me, against(4, last));
  // A win over somebody below him leaves him at rank 1 and brings no history items, while each
  // climb above brought two.
  EXPECT_EQ(seen.arena_info().rank_no(), 1);
  EXPECT_EQ(seen.history_info().item_list_size(), 0);
  EXPECT_EQ(arena(me, "opt: 8").rank_list(0).gid(), me.gid);

  me.now = midnightBefore(me.now) + kDay + 21 * kHour;
  EXPECT_THAT(arena(me, "opt: 1").arena_info().attack_team().title_list(),
              testing::AllOf(testing::Contains(1), testing::Not(testing::Contains(2))));
}

TEST(Arena, TheLogAlsoTellsWhoHasBeatenHim) {
  Session me(kVeteransZone);
  const int rank = arena(me, "opt: 1").arena_info().rank_no();
  me.order(msgType_Arena, "3");
  const MsgAnsArena seen = arena(me, "opt: 1");
  EXPECT_EQ(seen.battle_log(0).result(), 0);
  // A fall gives a negative change: from rank 10 to rank 13 it is 10 - 13 = -3. The winner now
  // holds the old rank, which is row rank - 1 because rows count from 0.
  EXPECT_EQ(seen.battle_log(0).chg_rank(), rank - seen.arena_info().rank_no());
  EXPECT_EQ(seen.battle_log(0).gid(), arena(me, "opt: 8").rank_list(rank - 1).gid());
}

TEST(Arena, AfterADayOfFightsSomebodyStrongerTakesHisPlace) {
  Session me(kVeteransZone);
  MsgAnsArena seen = arena(me, "opt: 1");
  while (seen.arena_info().rank_no() > 1) {
    const int best = seen.target_list(0).gid();
    me.send(msgType_Arena, against(10, best));
    seen = arena(me, against(4, best));
    // This must be enough for the next challenge to be allowed: after a refusal his rank would
    // stay and the loop would go on without end.
    me.now += kMinute;
  }
  me.now += kDay;
  seen = arena(me, "opt: 1");
  const int rank = seen.arena_info().rank_no();
  EXPECT_GT(rank, 1);
  EXPECT_EQ(seen.battle_log(0).chg_rank(), 1 - rank);
  const MsgArenaRank first = arena(me, "opt: 8").rank_list(0);
  EXPECT_EQ(seen.battle_log(0).gid(), first.gid());
  EXPECT_GT(first.fighting(), seen.arena_info().fighting());

  me.now += 3 * kDay;
  EXPECT_EQ(arena(me, "opt: 1").arena_info().rank_no(), rank) << "he has not fought since";
}

TEST(Arena, TheRecordingHasWhatTheFightWasGiven) {
  Session me(kVeteransZone);
  const int gid = arena(me, "opt: 1").target_list(0).gid();
  ASSERT_EQ(me.send(msgType_Arena, "opt: 7 arena_team { card_list: [9003, 9001] }"), 0);
  me.send(msgType_Arena, against(10, gid));
  // Asked between the leave and the result, so this is the opponent as the fight was given him.
  // Protobuf messages have no ==, which is why their texts are compared below.
  const auto given =
      me.ask<MsgAnsOtherInfo>(msgType_OtherInfo, "opt: 2 target_gid: " + std::to_string(gid));
  const std::string key = arena(me, against(4, gid) + " rand_seed: 77").battle_video_id();
  EXPECT_EQ(arena(me, "opt: 1").battle_log(0).battle_video_id(), key);

  const auto recording =
      me.ask<MsgAnsFightRecord>(msgType_FightRecord, "opt: 1 record_key: '" + key + "'")
          .record_data();
  EXPECT_EQ(recording.rand_seed(), 77);
  EXPECT_EQ(recording.left_comm_team().card_list(0).id(), 9003);
  EXPECT_EQ(recording.right_comm_team().DebugString(), given.comm_team().DebugString());
  EXPECT_EQ(recording.summon_card_info().DebugString(), given.summon_card_info().DebugString());
}

TEST(Arena, TheShopSellsOnceAndRefreshesThriceADay) {
  Session me(kVeteransZone);
  // The order matters: nothing is sold before the list was asked for, item 7 sells once, a refresh
  // puts it on sale again, and after three refreshes the fourth gets 404.
  const std::pair<const char*, int> steps[] = {{"opt: 6 item_no: 7", 406},
                                               {"opt: 1", 0},
                                               {"opt: 6 item_no: 7", 0},
                                               {"opt: 6 item_no: 7", 1102},
                                               {"opt: 6 item_no: 11", 400},
                                               {"opt: 11", 0},
                                               {"opt: 6 item_no: 7", 0},
                                               {"opt: 11", 0},
                                               {"opt: 11", 0},
                                               {"opt: 11", 404}};
  for (const auto& [request, code] : steps)
    EXPECT_EQ(me.send(msgType_Arena, request), code) << request;
  me.now += kDay;
  EXPECT_EQ(me.send(msgType_Arena, "opt: 6 item_no: 1"), 406) << "he has seen yesterday's goods";
  EXPECT_EQ(me.send(msgType_Arena, "opt: 11"), 0);
  // He asks for the list first, so that his refusal is not the 406 for goods he has not seen.
  Session poor;
  poor.send(msgType_Arena, "opt: 1");
  EXPECT_EQ(poor.send(msgType_Arena, "opt: 6 item_no: 1"), 1101);
}

TEST(Plunder, EachOpponentIsFoughtOnceWhileTheWindowIsOpen) {
  Session me(kVeteransZone);
  const auto before = me.ask<MsgAnsReave>(msgType_Reave, "opt: 1");
  for (const auto& row : before.raven_list()) EXPECT_NE(row.gid() % 2, me.gid % 2);
  // Rows count from 1 in the request and from 0 in the list: obj_index 2 is raven_list(1), and 6
  // lies behind the last of five.
  const auto leave = [&](int row) {
    return me.send(msgType_Reave,
                   "opt: 8 team_info { card_list: 9001 } obj_index: " + std::to_string(row));
  };
  EXPECT_EQ(leave(6), 28);
  ASSERT_EQ(leave(2), 0);
  // Without a reave_result the fight counts as lost, which still brings 2 points but no token.
  const auto lost = me.ask<MsgAnsReave>(msgType_Reave, "opt: 9 obj_index: 2").reave_info();
  EXPECT_EQ(lost.score(), before.reave_info().score() + 2);
  EXPECT_EQ(lost.last_kill(), 0);
  EXPECT_EQ(lost.token(), before.reave_info().token());
  EXPECT_EQ(leave(2), 28);
  const int beaten = before.raven_list(1).gid();
  // One refresh could leave the beaten opponent out by chance, so it is tried 20 times.
  for (int refresh = 0; refresh < 20; ++refresh) {
    const auto others = me.ask<MsgAnsReave>(msgType_Reave, "opt: 7").raven_list();
    ASSERT_EQ(others.size(), 5);
    for (const auto& row : others) EXPECT_NE(row.gid(), beaten) << "refresh " << refresh;
  }
  me.now = midnightBefore(me.now) + kDay - kMinute;
  EXPECT_EQ(leave(1), 1200);

  // 23:59 and an hour make 00:59 of the next day: the day's score begins anew, the week's stays,
  // and row 2 can be fought again.
  me.now += kHour;
  const auto next = me.ask<MsgAnsReave>(msgType_Reave, "opt: 1").reave_info();
  EXPECT_EQ(next.score(), 0);
  EXPECT_EQ(next.weekly_score(), lost.weekly_score());
  EXPECT_EQ(leave(2), 0);
}

TEST(Contests, TheArenaPaysAtNineAndThePlunderAfterItsDay) {
  Session me(kVeteransZone);
  me.send(msgType_Arena, "opt: 1");
  me.send(msgType_Reave, "opt: 1");
  // Counts letters and not items: a letter with several matching prizes adds 1. The request goes
  // first, so that the server has acted at the present me.now before the state is read.
  const auto rewards = [&] {
    me.send(msgType_Reave, "opt: 11");
    int count = 0;
    me.with([&](Visit& visit) {
      for (const MsgMailUnit& mail : visit.state<MsgAnsMail>().system_list()) {
        count += std::ranges::any_of(mail.item_list(), [](const MsgItemUnit& item) {
          return item.item_id() == kHonor || item.item_id() == 30000;
        });
      }
    });
    return count;
  };
  const int friday = midnightBefore(me.now), nine = 21 * kHour;
  const std::pair<int, int> mailsBy[] = {
      {nine - 1, 0},        {nine, 1},     {kDay, 1},              // the plunder's rank reward
      {kDay + nine, 1},     {2 * kDay, 0},                         // no score on Saturday
      {2 * kDay + nine, 2}, {3 * kDay, 1}, {3 * kDay + nine, 1}};  // the weekly ones
  for (const auto& [time, more] : mailsBy) {
    // Counted again before the time moves, so that a row tells only of letters that came since the
    // row before it. The times have to rise: at 20:59:59 nothing has come, a second later one
    // letter.
    const int before = rewards();
    me.now = friday + time;
    EXPECT_EQ(rewards() - before, more) << time;
  }
}

TEST(Contests, TheArenaPaysEachDayOfAnAbsence) {
  Session me(kVeteransZone);
  me.send(msgType_Arena, "opt: 1");
  const auto rewardAfter = [&](int days) {
    me.now += days * kDay;
    me.send(msgType_Arena, "opt: 1");
    int count = 0;
    me.with([&](Visit& visit) {
      // The letter just written is the last one in the state.
      count = visit.state<MsgAnsMail>().system_list().rbegin()->item_list(0).item_num();
    });
    return count;
  };
  rewardAfter(3);  // on Monday, behind the weekly one
  // Monday to Tuesday is one day, Tuesday to Friday three, and neither span has a Sunday with its
  // weekly letter. If a day pays 50, the one letter after three days must hold 150.
  const int daily = rewardAfter(1);
  EXPECT_EQ(rewardAfter(3), 3 * daily);
}

TEST(Contests, ALetterBearsTheTimeAtWhichItsPrizeWasDue) {
  Session me(kVeteransZone);
  me.send(msgType_Arena, "opt: 1");
  me.send(msgType_Reave, "opt: 1");
  me.send(msgType_EndLessDefense, "opt: 3 area_index: 1");
  const int friday = midnightBefore(me.now);
  me.now += 4 * kDay;
  std::vector<int> dates;
  const auto mails = me.ask<MsgAnsMail>(msgType_Mail, "opt: 1 mail_page: 1").system_list();
  for (const MsgMailUnit& mail : mails) {
    // Letters from before Friday noon are left out. The others are noted in seconds since Friday's
    // midnight, so that Saturday's midnight is kDay; the newest comes first.
    if (mail.send_time() > friday + kDay / 2) dates.push_back(mail.send_time() - friday);
  }
  const int sunday = 2 * kDay, monday = 3 * kDay, nine = 21 * kHour;
  EXPECT_THAT(dates, testing::ElementsAre(monday + kDay,  // the activities' week has ended
                                          monday + nine, monday, sunday + nine, kDay));
}

}  // namespace
}  // namespace plorx::devserver
