/*
 * Sends plunder answers through the message routes and checks what ReaveScriptData keeps of them.
 * The operation number decides which parts of an answer are taken, and the parts it leaves out
 * stay as earlier answers set them. On this state rest the coins in the bar, the opening hours,
 * the purchase that awaits its reply and the log by days. The camps' pictures are checked without
 * any answer.
 */
#include "features/plunder/ReaveScriptData.h"

#include "features/plunder/Plunder.h"
#include "features/plunder/ReaveScene.h"
#include "msgreave.pb.h"
#include "net/MsgType.h"
#include "support/PlayerFixture.h"
#include "tables/ServerClock.h"
#include "ui/dialogs/DayLog.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {
namespace {

struct ReaveScriptDataTest : PlayerTest {
  ReaveScriptDataTest() { addPlunderRoutes(QKMessage::sharedMessage()); }
  void tell(const std::string& text) { answer<MsgAnsReave>(msgType_Reave, text); }

  ReaveScriptData& plunder = ReaveScriptData::getInstance();
};

TEST_F(ReaveScriptDataTest, EachOperationBringsItsParts) {
  // The five numbers are, in order, the coins in the bar, the rows of the raven list, the team's
  // treasure, the own rank and the battle score.
  const auto held = [&] {
    const MsgAnsReave& parts = plunder.parts();
    return std::vector<int64_t>{CommonBar::getInstance().getIconCountById(BAR_FABAOBI).amount,
                                parts.raven_list_size(), parts.attack_team().trump_id(),
                                parts.rank_info().my_rank_no(), parts.battle_score()};
  };
  const std::string all =
      " reave_info { token: 5 } raven_list { score: 1 } attack_team { trump_id: 7 } "
      "rank_info { my_rank_no: 3 } battle_score: 9";
  // The steps build on one another. Operation 1 ignores the rank and the score although both are
  // told. Operation 7 tells no raven list and so empties it, while operation 11 without reave_info
  // brings the coins to 0.
  const struct {
    std::string answer;
    std::vector<int64_t> held;
  } steps[] = {
      {"opt: 1" + all, {5, 1, 7, 0, 0}},
      {"opt: 3 reave_info { token: 6 } rank_info { my_rank_no: 4 }", {6, 1, 7, 4, 0}},
      {"opt: 9 reave_info { token: 16 } battle_score: 9", {16, 1, 7, 4, 9}},
      {"opt: 7 reave_info { token: 5 }", {5, 0, 7, 4, 9}},
      {"opt: 11", {0, 0, 7, 4, 9}},
  };
  for (const auto& step : steps) {
    tell(step.answer);
    EXPECT_EQ(held(), step.held) << step.answer;
  }
  // Operation 9 raised the coins from 6 to 16, which makes 10 won. The later falls to 5 and 0 do
  // not touch that number.
  EXPECT_EQ(plunder.wonCoins(), 10);
}

TEST_F(ReaveScriptDataTest, TheBattlefieldOpensAfterItsFirstSecond) {
  // The time is read once, and the limits lie a minute away from it, so a slow run does not tip a
  // case over.
  const int now = ServerClock::getInstance().secondsOfDay();
  const struct {
    int begin, end;
    bool open;
  } cases[] = {
      {now - 60, now + 60, true}, {now + 60, now + 120, false}, {now + 60, now - 60, false}};
  for (const auto& c : cases) {
    tell("opt: 11 reave_info { begin_time: " + std::to_string(c.begin) +
         " end_time: " + std::to_string(c.end) + " }");
    EXPECT_EQ(plunder.isOpenServer(), c.open) << c.begin - now;
    EXPECT_FALSE(plunder.isOpenLocal()) << "only the opponents' answer says so";
  }
  // 32400 seconds are 9 hours and 90000 are 25. The hours are not wrapped at 24, so an end after
  // midnight still reads as later than the begin.
  tell("opt: 1 reave_info { begin_time: 32400 end_time: 90000 }");
  EXPECT_EQ(plunder.getTimeIntervalString(), "(09:00-25:00)");
}

TEST_F(ReaveScriptDataTest, TheLeaveToFightOutlastsOtherAnswers) {
  tell("opt: 8 comm_team { card_list { id: 9001 } }");
  // This answer tells no comm_team, and the one from operation 8 has to survive it.
  tell("opt: 1");
  EXPECT_EQ(plunder.leaveToFight().comm_team().card_list_size(), 1);
}

TEST(ReaveScene, ACampLeadsWhileOpenAndHasWonAfterwards) {
  constexpr auto kLeads = "img_db_lingxian.png", kWon = "img_ty_shengli.png",
                 kLost = "img_ty_shibai.png";
  // The first picture belongs to camp 1 and the second to camp 2. While the field is open the camp
  // behind shows none, and afterwards both have one. Any number other than 1 or 2 leaves both
  // empty.
  const struct {
    int camp;
    bool open;
    std::array<std::string_view, 2> shown;
  } cases[] = {{1, true, {kLeads, ""}}, {1, false, {kWon, kLost}},
               {2, true, {"", kLeads}}, {2, false, {kLost, kWon}},
               {0, true, {}},           {3, false, {}}};
  for (const auto& c : cases) EXPECT_EQ(ReaveScene::campResults(c.camp, c.open), c.shown) << c.camp;
}

TEST_F(ReaveScriptDataTest, ABoughtGoodIsMarkedOnceTheServerAgrees) {
  tell("opt: 4 shop_info { item_list { shop_id: 1 } item_list { shop_id: 2 } }");
  const auto sold = [&](int good) { return plunder.parts().shop_info().item_list(good).buy_num(); };
  // buy takes the shop_id, whereas sold counts places from 0, so good 2 is found at place 1. The
  // reply of operation 6 names no good, so the data must remember which one was asked for.
  plunder.buy(2);
  EXPECT_EQ(sold(1), 0);
  tell("opt: 6");
  EXPECT_EQ(sold(0), 0);
  EXPECT_EQ(sold(1), 1);
}

TEST_F(ReaveScriptDataTest, TheLogIsGroupedByDay) {
  constexpr int kDay = 24 * 3600, kNoon = 43200;
  std::string text = "opt: 2";
  // The fourth entry belongs to the first day but arrives after one of the second.
  for (const int time : {kNoon, kNoon + 60, kNoon + kDay, kNoon}) {
    text +=
        " reave_log { role_name: 'Ann' score: 5 win_num: 99 time: " + std::to_string(time) + " }";
  }
  tell(text);
  const DayLog log = plunder.getReaveLogData();
  ASSERT_EQ(log.days.size(), 2u);
  EXPECT_EQ(log.days[0].lines.size(), 3u) << "a late line stands under its own day";
  EXPECT_EQ(log.days[1].lines.size(), 1u);
  // The win_num of 99 is told in words and not as a number.
  EXPECT_EQ(log.days[0].lines[0].text, "与Ann交战，您连战连胜，积分+5");
}

}  // namespace
}  // namespace plorx
