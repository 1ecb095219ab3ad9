/*
 * Text answers go in through the message routes, and the defense singletons then say what the
 * player may do, hold the merged answer, send a team request or pass a wall to the battle. The
 * data outlives each answer, so the order of answers inside a test is part of what is checked.
 * Routes have to be registered before the first answer, which the fixture's constructor does.
 */
#include "features/defense/Defense.h"
#include "features/defense/EndLessDefenseData.h"
#include "features/defense/EventDefenseData.h"
#include "msgactivity.pb.h"
#include "msginfdefend.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/BattleTeam.h"
#include "player/TeamSettings.h"
#include "records/HeroData.h"
#include "runtime/Texts.h"
#include "support/PlayerFixture.h"

namespace plorx {
namespace {

class DefenseTest : public PlayerTest {
 protected:
  DefenseTest() { addDefenseRoutes(QKMessage::sharedMessage()); }
};

TEST_F(DefenseTest, TheLastAnswerDecidesWhatThePlayerMay) {
  EventDefenseData& defense = EventDefenseData::getInstance();
  // The rows run in order against one singleton, so the last one expects what the row before it
  // left. An empty fight or buy name means there is no objection.
  const struct {
    std::string answer, fight, buy;
  } cases[] = {
      {"opt: 4 challenge_num: 2 buy_num: 1", "txt_current_level_close", ""},
      {"opt: 1 challenge_num: 2 activity_info { status: 0 }", "txt_current_level_close",
       "txt_buy_goumaicishudadaoshangxian"},
      {"opt: 1 activity_info { status: 1 }", "txt_can_challge_0",
       "txt_buy_goumaicishudadaoshangxian"},
      {"opt: 2 challenge_num: 1 most_num: 2 activity_info { status: 1 }", "",
       "txt_buy_goumaicishudadaoshangxian"},
      {"", "", "txt_buy_goumaicishudadaoshangxian"},  // an empty answer leaves the last one
  };
  // An empty name stays empty instead of being looked up as a text.
  const auto worded = [](const std::string& name) { return name.empty() ? "" : txt(name); };
  for (const auto& c : cases) {
    answer<MsgAnsActivity>(msgType_EventDefense, c.answer);
    EXPECT_EQ(defense.whyNotFight(), worded(c.fight)) << c.answer;
    EXPECT_EQ(defense.whyNotBuy(), worded(c.buy)) << c.answer;
  }
  // Gates 1 and 2 may be skipped, gate 3 may not.
  for (const int gate : {1, 2, 3}) {
    defense.DifficultLevel = gate;
    EXPECT_EQ(defense.canSkip(), gate <= 2);
  }
}

TEST_F(DefenseTest, ATeamTravelsWithoutWhatIsNotChosen) {
  TeamSetting team;
  team.cards = {HeroData::create(9002), HeroData::create(9001)};
  team.rune = 7;
  // Setting the team sends it at once, so the newest sent message is the one to read. The rune
  // travels as charm_id and the cards keep their order; no trump was chosen, so no field for it
  // appears.
  EndLessDefenseData::getInstance().setTeam(team);
  MsgReqInfDefend sent;
  ASSERT_TRUE(sent.ParseFromString(socket().sent.back().body));
  EXPECT_EQ(describe(sent),
            "gid: 0 opt: 4 team_info { card_list: 9002 card_list: 9001 charm_id: 7 }");
}

TEST_F(DefenseTest, TheWallOfTheFirstGateStandsInTheBattle) {
  // The scene is marked before the hand-over and the wall is read after it. Each call repeats all
  // three steps.
  const auto wall = [] {
    BattleTeam::getInstance().mark(BattleTeam::EventDefenseScene);
    BattleTeam::getInstance().handOver();
    return BattleTeam::getInstance().wall;
  };
  EXPECT_FALSE(wall()) << "nothing has been started";
  answer<MsgAnsActivity>(msgType_EventDefense,
                         "opt: 1 activity_info { activity_unit { wall { id: 9001 level: 3 } } }");
  ASSERT_TRUE(wall());
  EXPECT_EQ(wall()->heroLevel, 3);
}

TEST_F(DefenseTest, EndlessAnswersReplaceOnlyWhatTheyCarry) {
  EndLessDefenseData& endless = EndLessDefenseData::getInstance();
  answer<MsgAnsInfDefend>(
      msgType_EndLessDefense,
      "opt: 1 swap_limit: 20 area_list { role_num: 1 } area_list { role_num: 2 }"
      "role_info { join_area: 2 status: 1 current: 19 }"
      "monster_show { monster_id: 5 } get_list { item_info { item_id: 1 } "
      "item_info { item_id: 2 } }");
  // With current at 19 a sweep is allowed; at 20, in the first row of the table below, it is
  // refused while the fight is not.
  EXPECT_EQ(endless.whyNotSweep(), "");
  // get_list is replaced whole: items 1 and 2 give way to 3, where a plain protobuf merge would
  // append and hold three.
  answer<MsgAnsInfDefend>(msgType_EndLessDefense,
                          "opt: 7 role_info { join_area: 2 status: 1 current: 20 }"
                          "get_list { item_info { item_id: 3 } }");
  EXPECT_EQ(
      describe(endless.getMsgAns()),
      "opt: 7 area_list { role_num: 1 } area_list { role_num: 2 } "
      "role_info { join_area: 2 status: 1 current: 20 } get_list { item_info { item_id: 3 } } "
      "swap_limit: 20 monster_show { monster_id: 5 }");
  // A bare opt 1 keeps the rewards, a bare opt 6 drops them.
  answer<MsgAnsInfDefend>(msgType_EndLessDefense, "opt: 1");
  EXPECT_TRUE(endless.getMsgAns().has_get_list());
  answer<MsgAnsInfDefend>(msgType_EndLessDefense, "opt: 6");
  EXPECT_FALSE(endless.getMsgAns().has_get_list()) << "the sweep's rewards are not the battle's";

  // role_info is replaced whole as well. The third row has no status and the fourth no join_area;
  // if the values of earlier rows stayed, both would get another reason.
  const struct {
    const char *role, *sweep, *fight;
  } cases[] = {
      {"join_area: 2 status: 1 current: 20", "怪物等级过高,不能扫荡", ""},
      {"join_area: 2 status: 2 current: 3", "已通关，不能扫荡", "已通关，不能挑战"},
      {"join_area: 2 current: 3", "已阵亡，不能扫荡", "已阵亡，不能挑战"},
      {"status: 1", "请先报名一个战区", ""},
  };
  for (const auto& c : cases) {
    answer<MsgAnsInfDefend>(msgType_EndLessDefense,
                            std::string("opt: 1 role_info {") + c.role + "}");
    EXPECT_EQ(endless.whyNotSweep(), c.sweep);
    EXPECT_EQ(endless.whyNotFight(), c.fight);
  }
  EXPECT_EQ(EndLessDefenseData::waveConvert(2), 6);
}

}  // namespace
}  // namespace plorx
