/*
 * Feeds arena and fight record answers to the singletons that keep them and checks what they hold
 * afterwards: merged fields, verdicts, waiting times, refusals, reward rows and stored records.
 * Answers go through the routes the fixture registers, and each opt decides which fields of the
 * kept state may change. State builds up within a test, so the order of the answers is part of
 * what is tested.
 */
#include "features/arena/ArenaData.h"

#include "features/arena/Arena.h"
#include "features/arena/FightListLayer.h"
#include "features/arena/FightRecordData.h"
#include "msgarena.pb.h"
#include "msgfightrecord.pb.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "runtime/Texts.h"
#include "support/PlayerFixture.h"
#include "tables/GameData.h"
#include "tables/ServerClock.h"

namespace plorx {
namespace {

struct ArenaDataTest : PlayerTest {
  ArenaDataTest() { addArenaRoutes(QKMessage::sharedMessage()); }
  void tell(const std::string& text) { answer<MsgAnsArena>(msgType_Arena, text); }

  ArenaData& arena = ArenaData::getInstance();
  GameRole& role = GameRole::getRole();
};

TEST_F(ArenaDataTest, AnswersAreMergedByTheirOperation) {
  const auto held = [&] {
    const MsgAnsArena& data = arena.getMsgAns();
    return std::vector<int>{data.arena_info().fighting(), data.target_list_size(),
                            data.honor_shop().reset_honor(), data.consume(), role.rank_no};
  };
  // Each row holds the state after all the answers so far. Opt 3 brings nothing and clears
  // nothing; opt 13 takes the rank and the consume of 30 but leaves fighting at 80, not 90; opt 6
  // replaces the target list, so two entries become one instead of three.
  const struct {
    const char* answer;
    std::vector<int> held;
  } steps[] = {
      {"opt: 1 arena_info { rank_no: 9 fighting: 70 } target_list { gid: 1 } target_list { gid: 2 "
       "} "
       "honor_shop { reset_honor: 5 } consume: 20",
       {70, 2, 5, 20, 9}},
      {"opt: 3", {70, 2, 5, 20, 9}},
      {"opt: 8 honor_shop { reset_honor: 6 } arena_info { fighting: 80 }", {80, 2, 5, 20, 9}},
      {"opt: 13 arena_info { rank_no: 4 fighting: 90 } consume: 30", {80, 2, 5, 30, 4}},
      {"opt: 6 honor_shop { reset_honor: 7 } target_list { gid: 3 }", {80, 1, 7, 30, 4}},
  };
  for (const auto& step : steps) {
    tell(step.answer);
    EXPECT_EQ(held(), step.held) << step.answer;
  }
}

TEST_F(ArenaDataTest, AVerdictIsOfItsOwnFight) {
  tell("opt: 4 battle_result: 1");
  EXPECT_EQ(arena.getMsgAns().battle_result(), ArenaData::TIMED_OUT);
  // Reporting a new fight has to drop the old verdict: the next answer leaves battle_result out,
  // and that must read as STANDS, not as the earlier TIMED_OUT.
  arena.reportFight({});
  tell("opt: 4");
  EXPECT_EQ(arena.getMsgAns().battle_result(), ArenaData::STANDS);
}

TEST_F(ArenaDataTest, AReplyWaitsForItsOwnOperation) {
  int replies = 0;
  arena.buyHonour(3, {this, [&] { ++replies; }});
  tell("opt: 13");
  EXPECT_EQ(replies, 0) << "the countdown's answer is not the purchase's";
  tell("opt: 6");
  EXPECT_EQ(replies, 1);
}

TEST_F(ArenaDataTest, AFightsAgeIsRoundedUp) {
  // The unit follows from the raw age and the number is rounded up afterwards, so 3599 seconds
  // give 60 minutes and not an hour, and 5400 give 1.5, thus 2 hours. Zero and negative ages count
  // as one minute.
  const std::pair<int, const char*> ages[] = {
      {-90000, "1分钟前"}, {0, "1分钟前"},    {59, "1分钟前"},   {61, "2分钟前"},
      {3599, "60分钟前"},  {3600, "1小时前"}, {5400, "2小时前"}, {86399, "24小时前"},
      {86400, "1天前"},    {90000, "2天前"}};
  for (const auto& [age, text] : ages) EXPECT_EQ(FightListLayer::ageText(age), text) << age;
}

TEST_F(ArenaDataTest, TheWaitCountsFromTheLastChallenge) {
  const int64_t now = ServerClock::getInstance().getNowTime();
  // With an unlock time of 600, a challenge 100 seconds ago leaves 500. One 100 seconds ahead is
  // held at 600 instead of 700, and one 700 seconds ago gives 0, not -100.
  const struct {
    int64_t last, wait;
  } cases[] = {{now - 100, 500}, {now + 100, 600}, {now - 700, 0}};
  for (const auto& c : cases) {
    tell("opt: 1 unlock_time: 600 time: " + std::to_string(c.last));
    // The clock may tick between the answer and the check, hence the tolerance of one second.
    EXPECT_NEAR(arena.getLessTime(), c.wait, 1);
  }
  tell("opt: 1 time: " + std::to_string(now));
  tell("opt: 12");
  EXPECT_EQ(arena.getLessTime(), 0) << "it was bought off";
}

TEST_F(ArenaDataTest, WhatIsNotPossibleIsKnownBeforeAsking) {
  const int64_t now = ServerClock::getInstance().getNowTime();
  tell("opt: 1 consume: 20 honor_shop { reset_honor: 5 reset_count: 1 reset_limit: 1 } time: " +
       std::to_string(now) + " unlock_time: 600");
  // Pairs of rows show the order of the checks: with 1 energy the energy is refused, with 2 the
  // cooldown comes up; with 4 honor the honor is refused, with 5 the used-up reset count. 20
  // xianyu just cover the consume of 20.
  const struct {
    ArenaData::Opt opt;
    int GameRole::* purse;
    int held;
    std::string refusal;
  } cases[] = {
      {ArenaData::BEFORE_FIGHT_CHECK, &GameRole::energy, 1, txt("txt_arena_no_energy")},
      {ArenaData::BEFORE_FIGHT_CHECK, &GameRole::energy, 2, "挑战冷却中，还需600秒"},
      {ArenaData::RESET_HONER_SHOP, &GameRole::honor, 4, txt("txt_rongyuzhi_less")},
      {ArenaData::RESET_HONER_SHOP, &GameRole::honor, 5, txt("txt_limit_refresh_count")},
      {ArenaData::RESET_TIME, &GameRole::xianyu, 19, txt("txt_gold_not_enough")},
      {ArenaData::RESET_TIME, &GameRole::xianyu, 20, ""},
  };
  for (const auto& c : cases) {
    role.*c.purse = c.held;
    EXPECT_EQ(arena.whyNot(c.opt), c.refusal) << c.opt << ", " << c.held;
  }
}

TEST_F(ArenaDataTest, EveryRankHasItsReward) {
  // Expected is column 0 of the row found, the first rank it stands for. Rank 99999 ends up in the
  // row of 20001, while rank 0 gets row 1 daily but row 1001 weekly.
  const struct {
    int rank, daily, weekly;
  } cases[] = {{0, 1, 1001}, {1, 1, 1}, {2, 2, 2}, {1001, 1001, 1001}, {99999, 20001, 20001}};
  const auto firstRank = [](const QKCSVFile& rewards, int row) {
    return cellWhole(rewards.getData(row, 0));
  };
  GameData& tables = GameData::getInstance();
  for (const auto& c : cases) {
    role.rank_no = role.week_rank_no = c.rank;
    EXPECT_EQ(firstRank(tables.getDailyAreaCSVFile(), arena.getAreaDaylyRank()), c.daily);
    EXPECT_EQ(firstRank(tables.getWeeklyAreaCSVFile(), arena.getAreaWeekRank()), c.weekly);
  }
}

TEST_F(ArenaDataTest, ARecordIsFetchedOnce) {
  FightRecordData& records = FightRecordData::getInstance();
  // Zero stands for no record, so the seeds used below are all above it.
  const auto seed = [&] {
    const MsgFightRecordData* record = records.getDefaultData();
    return record ? record->rand_seed() : 0;
  };
  tell("opt: 4 battle_video_id: 'a' record_data { rand_seed: 1 }");
  EXPECT_EQ(seed(), 1);
  EXPECT_FALSE(records.isHaveVideo("b"));
  answer<MsgAnsFightRecord>(msgType_FightRecord, "opt: 1");
  EXPECT_FALSE(records.isHaveVideo("b")) << "an answer without a record is none";
  answer<MsgAnsFightRecord>(msgType_FightRecord, "opt: 1 record_data { rand_seed: 2 }");
  EXPECT_EQ(seed(), 2);
  EXPECT_FALSE(records.isHaveVideo(""));
  EXPECT_EQ(seed(), 2);
  tell("opt: 4 battle_video_id: 'a' record_data { rand_seed: 3 }");
  // The repeated answer for 'a' makes that record current again, but its seed of 3 doesn't
  // overwrite the stored 1.
  EXPECT_EQ(seed(), 1) << "the first record stays and is current";
}

}  // namespace
}  // namespace plorx
