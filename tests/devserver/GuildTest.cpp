/*
 * Takes a player through guild life: joining and leaving, tasks, the log, daily limits, the
 * dungeon and the shares of its spoils. Small helpers send to one message family each and return
 * either the code or the parsed answer. The guild changes with time as well as by requests, so
 * tests move me.now by minutes, hours or days and then ask again. A new role has no guild at
 * first, while the veteran starts as a member of one.
 */
#include "devserver/families/Fairyau.h"
#include "Session.h"

namespace plorx::devserver {
namespace {

using testing::Contains;
using testing::IsEmpty;
using testing::Not;

// Gives the code alone, for refusals; `told` gives the parsed answer to a bare opt.
int guild(Session& me, const std::string& request) { return me.send(msgType_Fairyau, request); }
MsgAnsFairyau told(Session& me, int opt) {
  return me.ask<MsgAnsFairyau>(msgType_Fairyau, fmt::format("opt: {}", opt));
}
MsgAnsFairyauCopy dungeon(Session& me, const std::string& request) {
  return me.ask<MsgAnsFairyauCopy>(msgType_FairyauCopy, request);
}
MsgAnsAuction spoils(Session& me, const std::string& request) {
  return me.ask<MsgAnsAuction>(msgType_FairyauAuction, request);
}

struct Step {
  int id;
  std::string request;
  int code;
};
// Steps run in order on one session, so a step may rest on what an earlier one did.
void play(Session& me, std::initializer_list<Step> steps) {
  for (const Step& step : steps)
    EXPECT_EQ(me.send(step.id, step.request), step.code) << step.request;
}

TEST(Guild, WithoutOneOnlyTheWayInIsOpen) {
  Session me;
  // From 5 to 20 all are refused with 700; opt 21, just outside this range, is open to him.
  for (int opt = 5; opt <= 20; ++opt) EXPECT_EQ(guild(me, fmt::format("opt: {}", opt)), 700) << opt;
  play(me, {{msgType_Fairyau, "opt: 21", 0},
            {msgType_FairyauTask, "opt: 1", 700},
            {msgType_FairyauCopy, "opt: 1", 700},
            {msgType_FairyauAuction, "opt: 3", 700},
            {msgType_Fairyau, "opt: 2 fairyau_icon: 1 fairyau_name: '新'", 306},
            {msgType_Fairyau, "opt: 4 fairyau_id: 13", 702},
            {msgType_Fairyau, "opt: 4 fairyau_id: 6", 703},
            {msgType_Fairyau, "opt: 4 fairyau_id: 5", 715},
            {msgType_Fairyau, "opt: 4 fairyau_id: 3", 0}});
  EXPECT_EQ(told(me, 1).in_fairyau(), 0);
  // The request to guild 3 was accepted but did not make him a member at once. A minute later he
  // is one.
  me.now += kMinute;
  EXPECT_EQ(told(me, 1).fairyau_data().fairyau_unit().fairyau_id(), 3);
  play(me, {{msgType_Fairyau, "opt: 4 fairyau_id: 4", 701},
            {msgType_Fairyau, "opt: 9", 705},
            {msgType_Fairyau, "opt: 11", 705},
            {msgType_FairyauCopy, "opt: 2 chapter: 1", 705},
            {msgType_Fairyau, "opt: 17 bless_type: 3", 26}});
  // He gets 50 to lose, so that the zero after leaving means something.
  me.order(27, "34,50");
  EXPECT_EQ(guild(me, "opt: 20"), 0);
  EXPECT_EQ(me.amount(kContribution), 0) << "who leaves loses it";

  // Until the next day the other guild's dungeon is closed to him, so no point sends him there.
  me.order(6, "60");
  EXPECT_EQ(guild(me, "opt: 4 fairyau_id: 5"), 0);
  EXPECT_THAT(told(me, 21).red_list(), IsEmpty());
  // A day later the same question brings point 6, so the empty list before came from the waiting
  // time.
  me.now += kDay;
  EXPECT_THAT(told(me, 21).red_list(), Contains(6));
}

TEST(Guild, NoTaskLeadsAMemberToWhatIsStillClosedToHim) {
  constexpr int kOnTheMountain = 7;
  Session me;
  const auto isOffered = [&me](int task) {
    const auto tasks = me.ask<MsgAnsFairyauTask>(msgType_FairyauTask, "opt: 3").task_list();
    return findIn(tasks, &MsgFairyauTaskData::id, task) != nullptr;
  };
  me.order(6, "18");
  ASSERT_EQ(guild(me, "opt: 4 fairyau_id: 4"), 0);
  // The task before it is offered at level 18, which shows that the list is filled and lacks just
  // this one.
  EXPECT_TRUE(isOffered(kOnTheMountain - 1));
  EXPECT_FALSE(isOffered(kOnTheMountain));
  me.order(6, "26");
  EXPECT_TRUE(isOffered(kOnTheMountain));
}

TEST(Guild, TheLogCallsNobodyGoneWhoIsStillThere) {
  Session me(kVeteransZone);
  const auto members = told(me, 5).member_list();
  ASSERT_EQ(guild(me, fmt::format("opt: 6 position: 9 member_gid: {}", members[1].gid())), 0);
  int gone = 0;
  const auto log = told(me, 19).log_list();
  for (const MsgFairyauLog& line : log) {
    const auto news = static_cast<GuildNews>(line.id());
    const bool expelled = news == GuildNews::expelled;
    if (!expelled && news != GuildNews::left && news != GuildNews::newLeader) continue;
    // The one who is gone stands in role_name if he was expelled, and in name for the two other
    // kinds of news.
    const std::string& name = expelled ? line.role_name() : line.name();
    for (const MsgMemberList& member : members) EXPECT_NE(member.nick_name(), name);
    ++gone;
  }
  // Without this count, a log that has no such lines would pass.
  EXPECT_EQ(gone, 3);
}

TEST(Guild, OneWithoutItsMembersIsAFaultThatTheServerOutlives) {
  Session me(kVeteransZone);
  // Breaks the state on purpose. The guild request then throws, while a request to another family
  // still gets its answer from the same server.
  me.with([](Visit& visit) { visit.state<MsgAnsFairyau>().clear_member_list(); });
  EXPECT_THROW(me.send(msgType_Fairyau, "opt: 1"), ScriptError);
  EXPECT_EQ(me.send(msgType_Mail, "opt: 1"), 0);
  EXPECT_THAT(std::exchange(me.reports, {}), testing::Each(testing::HasSubstr("lacks a member")));
}

TEST(Guild, TheDaysLimitsHoldUntilTheNext) {
  Session me(kVeteransZone);
  // Both days run through the same expectations, so the second passes only if the counters were
  // cleared in between.
  for (int day = 0; day < 2; ++day, me.now += kDay) {
    // Eight tries go beyond each limit: the blessing and the fight stop after three, opt 15 after
    // seven.
    for (int time = 0; time < 8; ++time) {
      EXPECT_EQ(guild(me, "opt: 17 bless_type: 1"), time < 3 ? 0 : 712);
      EXPECT_EQ(guild(me, "opt: 15"), time < 7 ? 0 : 404) << "as VIP 6";
      EXPECT_EQ(me.send(msgType_FairyauCopy, "opt: 5 chapter: 4 part: 401"), time < 3 ? 0 : 501);
    }
    // Things to be had once a day: the first request succeeds and its repetition is refused. Code
    // 504 also meets reward 3, which he has not earned.
    play(me, {{msgType_Fairyau, "opt: 14 shop_index: 4", 0},
              {msgType_Fairyau, "opt: 14 shop_index: 4", 401},
              {msgType_Fairyau, "opt: 18 bless_reward: 2", 0},
              {msgType_Fairyau, "opt: 18 bless_reward: 2", 504},
              {msgType_Fairyau, "opt: 18 bless_reward: 3", 504},
              {msgType_FairyauTask, "opt: 2 task_id: 10", 0},
              {msgType_FairyauTask, "opt: 2 task_id: 10", 504}});
  }
}

TEST(Guild, WhatChangesFundsElsewhereIsTold) {
  Session me(kVeteransZone);
  // Opening a chapter costs funds, so the guild's message comes along with the new sum. The plain
  // question below changes none and brings no such message.
  ASSERT_EQ(me.send(msgType_FairyauCopy, "opt: 2 chapter: 1"), 0);
  EXPECT_EQ(me.got<MsgAnsFairyau>(msgType_Fairyau).fairyau_data().fairyau_money(),
            me.amount(kGuildFunds));
  ASSERT_EQ(me.send(msgType_FairyauCopy, "opt: 1"), 0);
  EXPECT_THAT(me.ids(), Not(Contains(msgType_Fairyau)));
}

TEST(Guild, EnemiesKeepTheirWoundsAndTheFallenStayDown) {
  Session me(kVeteransZone);
  const std::string stage = " chapter: 4 part: 401 ";
  EXPECT_EQ(me.send(msgType_FairyauCopy, "opt: 6" + stage), 720) << "no fight has begun";
  EXPECT_EQ(me.send(msgType_FairyauCopy, "opt: 5 chapter: 4 part: 402"), 720);
  EXPECT_EQ(me.send(msgType_FairyauCopy, "opt: 5 chapter: 6 part: 601"), 720);
  const auto fresh = dungeon(me, "opt: 5" + stage).after_team();
  ASSERT_EQ(fresh.size(), 3);
  // The report holds one fallen enemy, an empty entry, one left with 7, and one with far more
  // health than it had.
  const auto hurt = dungeon(me, "opt: 6" + stage +
                                    "monster_team { id: 1 index: 0 hp: 0 } monster_team {}"
                                    "monster_team { id: 1 index: 1 hp: 7 }"
                                    "monster_team { id: 1 index: 2 hp: 2000000000 }");
  // With 100 health each, this would be 100 + 93 = 193. The empty entry and the excessive one add
  // nothing and take nothing away.
  EXPECT_EQ(hurt.harm_count(), fresh[0].hp() + fresh[1].hp() - 7);
  EXPECT_GT(hurt.copy_list(3).progress(), 0);
  EXPECT_EQ(spoils(me, "opt: 2 chapter: 4").harm_list(0).harm(), hurt.harm_count());

  const auto second = dungeon(me, "opt: 5" + stage);
  // Two enemies are left. The first of them is index 1 with its 7, and the third has its old
  // health, not the two billion reported.
  ASSERT_EQ(second.monster_team().card_list_size(), 2);
  EXPECT_EQ(second.after_team(0).index(), 1);
  EXPECT_EQ(second.after_team(0).hp(), 7);
  EXPECT_EQ(second.after_team(1).hp(), fresh[2].hp());
  // Neither entry names any hp, and both count as fallen, which finishes the part.
  const auto won = dungeon(
      me, "opt: 6" + stage + "monster_team { id: 1 index: 1 } monster_team { id: 1 index: 2 }");
  EXPECT_EQ(won.copy_list(3).part(1).status(), 1);
  EXPECT_EQ(spoils(me, "opt: 1 chapter: 4").item_list_size(), won.mon_list().item_info_size());
}

TEST(Guild, ItsMembersNeedSomeDaysForAChapterOfTheDungeon) {
  Session me;
  me.order(6, "18");
  ASSERT_EQ(guild(me, "opt: 4 fairyau_id: 4"), 0);
  int days = 0, chapter = 0;
  // A day passes on each turn, also on the one that finds a chapter done, so two chapters can't
  // end on the same day. The first is measured from day 0.
  for (int last = 0; chapter < 4; ++days, me.now += kDay) {
    if (dungeon(me, "opt: 1").copy_list(chapter).status() != 2) continue;
    EXPECT_THAT(days - last, testing::AllOf(testing::Ge(2), testing::Le(20))) << chapter;
    last = days;
    ++chapter;
  }
}

TEST(Guild, TheStrongestStandReadyForAFirstFightInTheDungeon) {
  Session me;
  me.order(6, "60");
  me.order(27, "9012,1");
  ASSERT_EQ(guild(me, "opt: 4 fairyau_id: 5"), 0);
  const auto fighters = [&] { return dungeon(me, "opt: 1").mine_team().card_list(); };
  // He has chosen nobody yet, and still both of his cards stand in the team.
  ASSERT_EQ(fighters().size(), 2);
  const std::string own = std::to_string(fighters()[0]);
  // Sending a team of one makes the choice his own, and the server must not fill the free place
  // again.
  dungeon(me, "opt: 3 attack_team { card_list: " + own + " }");
  EXPECT_EQ(fighters().size(), 1) << "his own choice stays";
}

TEST(Guild, AQueueMovesOnByOneEachHourWhileThereIsStock) {
  Session me(kVeteransZone);
  const int wanted = 151407, unwanted = 151306;  // one member queues for the first
  const int had = me.amount(wanted);
  spoils(me, fmt::format("opt: 4 chapter: 1 item_id: {}", unwanted));
  spoils(me, fmt::format("opt: 4 chapter: 1 item_id: {}", wanted));
  const int other = me.amount(unwanted);
  // Three hours for a single piece in stock: the first serves the member ahead of him, the later
  // ones must not hand out what isn't there.
  me.now += 3 * kHour;
  const auto left = spoils(me, "opt: 1 chapter: 1");
  EXPECT_EQ(me.amount(unwanted), other) << "the second application has replaced the first";
  EXPECT_EQ(me.amount(wanted), had) << "the only one has gone to the head of the queue";
  const auto* queue = findIn(left.record_detail(), &MsgDetailData::item_id, wanted);
  // He alone is left in the queue, still waiting.
  ASSERT_EQ(queue->member_list_size(), 1);
  EXPECT_EQ(queue->member_list(0).gid(), me.gid);
}

}  // namespace
}  // namespace plorx::devserver
