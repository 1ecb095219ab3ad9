/*
 * Castle answers and guild answers are fed in together, because the castle data depends on the
 * player's guild for its level, its id and its money. The tests check which parts of the held
 * answer an opt keeps or empties, how the war phases follow from the server's clock, and how
 * walls, defenders and damage reduction are worked out. The fixture gives the player guild 5 at
 * level 5 before each test.
 */
#include "features/fairyau/Fairyau.h"
#include "features/fairyau/FairyauCastleData.h"
#include "features/fairyau/FairyauData.h"
#include "msgcastle.pb.h"
#include "msgfairyau.pb.h"
#include "net/MsgType.h"
#include "support/PlayerFixture.h"
#include "tables/ServerClock.h"

namespace plorx {
namespace {

using Castles = FairyauCastleData;

// The second at which the first war's castles open; the clock offsets in the tests count from
// here.
constexpr int64_t kOpens = 1'700'000'000;

class CastlesTest : public PlayerTest {
 protected:
  CastlesTest() {
    addFairyauRoutes(QKMessage::sharedMessage());
    guild("level: 5");
  }

  void take(const std::string& text) { answer<MsgAnsCastle>(msgType_FairyauCastle, text); }
  void guild(const std::string& unit) {
    // The guild keeps id 5 in each call, which the castle with attack_fairyau_id 5 relies on.
    answer<MsgAnsFairyau>(msgType_Fairyau,
                          "opt: 1 fairyau_data { fairyau_unit { fairyau_id: 5 " + unit + " } }");
  }

  Castles& castles = Castles::getInstance();
};

TEST_F(CastlesTest, AnswersKeepWhatTheyLeaveOut) {
  take(
      "opt: 4 attack_team { card_list: 9001 } battle_wall_info { id: 3 } fairyau_money: 9 "
      "battle_type: 2 monster_team { } harm_count: 8 reward_list { item_info { item_id: 1 } }");
  // The 9 in opt 4 is not taken as guild money, while the 500 in opt 8 is.
  EXPECT_EQ(FairyauData::getInstance().getFairyauMoney(), 0);
  take("opt: 8 fairyau_money: 500 attack_team { trump_id: 1 }");
  // A reference, so the checks further down see what later answers and requests change.
  const MsgAnsCastle& held = castles.getMsgCastleAns();
  EXPECT_EQ(FairyauData::getInstance().getFairyauMoney(), 500);
  EXPECT_EQ(held.attack_team().card_list_size(), 1);
  EXPECT_FALSE(held.has_battle_wall_info());
  EXPECT_EQ(held.battle_type(), 2);
  take("opt: 4");
  EXPECT_EQ(held.battle_type(), 0) << "the beast, not the last player";

  MsgReqCastle result;
  result.set_opt(Castles::SendGuildWarResult);
  // Sending the result is enough to clear the monsters, the harm and the rewards; no answer has to
  // arrive first.
  castles.castleMsgReq(result);
  EXPECT_EQ(held.monster_team_size(), 0);
  EXPECT_EQ(held.harm_count(), 0);
  EXPECT_FALSE(held.has_reward_list());
}

TEST_F(CastlesTest, ListsAreEmptiedByTheAnswersThatOwnThem) {
  const struct {
    int opt;
    bool rewards, walls, notices;  // are kept
  } cases[] = {{1, true, true, true},   {3, false, true, true},  {4, false, true, true},
               {5, false, true, true},  {15, false, true, true}, {16, false, true, true},
               {12, true, false, true}, {9, true, true, true},   {20, true, true, false}};
  const MsgAnsCastle& held = castles.getMsgCastleAns();
  for (const auto& c : cases) {
    SCOPED_TRACE(c.opt);
    // All three lists are filled again for each row, so a row sees just what its own opt removes.
    take("opt: 1 reward_list { item_info { item_id: 1 } } wall_info { } notice_list { }");
    take("opt: " + std::to_string(c.opt));
    EXPECT_EQ(held.has_reward_list(), c.rewards);
    EXPECT_EQ(!held.wall_info().empty(), c.walls);
    EXPECT_EQ(!held.notice_list().empty(), c.notices);
  }
}

TEST_F(CastlesTest, WarsFollowTheServersClock) {
  const std::string opens = " act_open_time: " + std::to_string(kOpens);
  take(
      "opt: 1 time_info { reave_begin_time: 100 reave_end_time: 700"
      " fairyau_begin_time: 0 fairyau_end_time: 1200 } castle_list { castle_id: 3" +
      opens + " } castle_list { castle_id: 4" + opens +
      " } castle_list { castle_id: 5 act_open_type: 1 attack_fairyau_id: 5 act_open_time: " +
      std::to_string(kOpens + 7200) +
      " } role_info { atk_cold_time: " + std::to_string(kOpens + 60) + " }");
  // The reference stays good through the loop because the clock moves but no new answer arrives.
  const auto& list = castles.getMsgCastleAns().castle_list();
  // A war starts 5 seconds after opening. The first lasts 700 - 100 = 600 seconds, so at 6 there
  // are 599 left, and settling takes 300 more: at 606, 905 - 606 = 299. The second starts at 7205
  // and lasts 1200, which leaves 1105 at 7300. Exactly at 5 no war is reported yet. Castle 4 opens
  // together with castle 3 but stays NONE.
  const struct {
    int after, phase, left;
    int open, other, attacked;
  } cases[] = {
      {-10, Castles::BEFORE_CONTEST, 15, Castles::NONE, Castles::NONE, Castles::NONE},
      {5, Castles::NO_WAR, 0, Castles::NONE, Castles::NONE, Castles::NONE},
      {6, Castles::RUNNING, 599, Castles::FIGHT, Castles::NONE, Castles::NONE},
      {602, Castles::RUNNING, 3, Castles::RESULT, Castles::NONE, Castles::NONE},
      {606, Castles::SETTLING, 299, Castles::RESULT, Castles::NONE, Castles::NONE},
      {1000, Castles::NO_WAR, 0, Castles::NONE, Castles::NONE, Castles::NONE},
      {3600, Castles::BEFORE_GUILD_WAR, 3605, Castles::NONE, Castles::NONE, Castles::NONE},
      {7300, Castles::RUNNING, 1105, Castles::NONE, Castles::NONE, Castles::FIGHT},
      {10800, Castles::NO_WAR, 0, Castles::NONE, Castles::NONE, Castles::NONE},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.after);
    ServerClock::getInstance().setTimeDifference(kOpens + c.after);
    const Castles::Countdown countdown = castles.countdown();
    EXPECT_EQ(countdown.phase, c.phase);
    EXPECT_EQ(countdown.left, c.left);
    // The first war is reported until 3600, the second until 10800, and after that there is none.
    EXPECT_EQ(countdown.war.value_or(-1), c.after < 3600 ? 0 : c.after < 10800 ? 1 : -1);
    if (countdown.war) EXPECT_EQ(countdown.start, kOpens + 5 + *countdown.war * 7200);
    EXPECT_EQ(castles.stateOf(list[0]), c.open);
    EXPECT_EQ(castles.stateOf(list[1]), c.other);
    EXPECT_EQ(castles.stateOf(list[2]), c.attacked);
    // The cooldown ends 60 seconds after opening and does not go below zero; 10 seconds before
    // opening it is 70.
    EXPECT_EQ(castles.cooldown(), std::max(60 - c.after, 0));
  }
}

TEST_F(CastlesTest, WallsOpenByTheGuildsLevel) {
  // Levels 5 and 10 add a wall each to the first two. A level such as 99 falls back to 2 walls.
  for (const auto& [level, walls] :
       {std::pair(4, 2), std::pair(5, 3), std::pair(10, 4), std::pair(99, 2)}) {
    guild("level: " + std::to_string(level));
    EXPECT_EQ(castles.openWalls(), walls) << level;
  }
  take(
      "opt: 12 defend_info { defend_list { defend_wall: 2 } defend_list { defend_wall: 2 }"
      "defend_list { } }");
  // The third defender names no wall and is counted for neither wall 2 nor wall 1.
  EXPECT_EQ(castles.defendersOf(2), 2);
  EXPECT_EQ(castles.defendersOf(1), 0);

  // Six stone entries yield seven reductions, and some of them are negative.
  const int32_t stones[] = {2, 0, 0, 0, 1, 9};
  EXPECT_EQ(Castles::damageReduction(stones),
            (std::array<int, 7>{550, 50, 700, -250, 100, -50, 400}));
}

}  // namespace
}  // namespace plorx
