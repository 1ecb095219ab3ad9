/*
 * Checks the castle feature from the server's answer to the battle setup, then the steps of
 * auto-battle, the printed figures and the plans for defence. Messages are written as protobuf
 * text and are either parsed on the spot and passed to the code under test or delivered through
 * the fixture as an answer. Auto-battle and its net data are singletons, so each case switches the
 * state on again before it acts. The last two tests work on plain values and need no stage.
 */
#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>

#include "battle/BattleSetup.h"
#include "engine/art/Art.h"
#include "engine/scene/Scene.h"
#include "features/fairyau/Fairyau.h"
#include "features/fairyau/FairyauNetData.h"
#include "features/fairyau/territory/Castle.h"
#include "features/fairyau/territory/CastleFight.h"
#include "features/fairyau/territory/DefencePlans.h"
#include "features/fairyau/territory/DefendLayer.h"
#include "features/fairyau/territory/GuajiMgr.h"
#include "msgcastle.pb.h"
#include "net/MsgType.h"
#include "support/PlayerScreenFixture.h"

namespace plorx {
namespace {

using Castles = FairyauCastleData;

// A base of its own, listed before PlayerTest, so that the files are constructed before the stage
// and destroyed after it; Art is given their address.
struct Files {
  SourceFiles files;
};
class Territory : public Files, public PlayerTest {
 protected:
  Territory() { Art::get().setFiles(&files); }
};

template <class Message>
Message parsed(const std::string& text) {
  // Text that does not parse fails the test and is printed, but the message is still returned and
  // the test goes on.
  Message message;
  EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &message)) << text;
  return message;
}

TEST_F(Territory, AnAnswerBecomesAFight) {
  const std::string team = " monster_team { card_list { id: 90001 } }";
  const std::string wall = " battle_wall_info { id: 10171 }";
  // In a guild war a wall id other than 0 makes it a wall fight of one wave, even without a team.
  // With id 0 or no wall it is the other type, with a wave for each monster_team. The stage number
  // passed in, 3, is kept for a contest and becomes 0 in a guild war.
  const struct {
    int war;
    std::string answer;
    int type, waves, stage;
    std::string opponent;
  } cases[] = {
      {Castles::CONTEST, team, fight_type_xianMengLingDi, 1, 3, "貔貅"},
      {Castles::CONTEST, team + " battle_type: 1 target_info { nick_name: 'Li' }",
       fight_type_xianMengLingDi, 1, 3, "Li"},
      {Castles::GUILD_WAR, team + wall, fight_type_ldxm_wall, 1, 0, ""},
      {Castles::GUILD_WAR, wall, fight_type_ldxm_wall, 1, 0, ""},
      {Castles::GUILD_WAR, team + team + team + " battle_wall_info { id: 0 }",
       fight_type_ldxm_shenshou, 3, 0, ""},
      {Castles::GUILD_WAR, team + team + team + team, fight_type_ldxm_shenshou, 4, 0, ""},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.answer);
    const auto told = parsed<MsgAnsCastle>(
        c.answer + " after_team { index: 0 hp: 77 } reward_list { item_info { item_id: 22011 } }");
    const BattleSetup setup = castleFightOf(told, c.war, 3);
    const LevelData& level = setup.level;
    EXPECT_EQ(level.levelType, c.type);
    EXPECT_EQ(level.totalRound, c.waves);
    EXPECT_EQ(level.levelID, c.stage);
    EXPECT_EQ(level.battle_type, told.battle_type());
    EXPECT_EQ(setup.opponent.nick_name, c.opponent);
    EXPECT_EQ(bool(setup.wall), c.type == fight_type_ldxm_wall);
    EXPECT_EQ(level.getTimeLimit(c.waves - 1), 90);
    // The 77 HP of after_team belong to the first enemy of the last wave, and they count only for
    // battle_type 0; the 'Li' case has type 1 and expects none.
    const auto start = level.getEnemyStart(c.waves - 1, 0);
    EXPECT_EQ(start ? start->hp : 0, told.battle_type() == 0 ? 77 : 0);
    EXPECT_EQ(level.item_list_.size(), 1u);
  }
}

TEST_F(Territory, AStepOfAutoBattleEndsWithItAndWithItsScreen) {
  GuajiMgr& autoBattle = GuajiMgr::getInstance();
  FairyauNetData& net = FairyauNetData::getInstance();
  Ref<Node> screen;
  // The last three columns hold what is true two seconds after the start: the step's callback has
  // run, auto-battle is still on, its cover is still on the scene. Losing the screen cancels just
  // the step, while a refusal switches auto-battle off and leaves the cover.
  const struct {
    const char* what;
    std::function<void()> happens;
    bool pressed, on, covered;
  } cases[] = {
      {"nothing", [&] { EXPECT_FALSE(autoBattle.isEnd()); }, true, true, true},
      {"cancelled", [&] { autoBattle.stop(); }, false, false, false},
      {"refused", [&] { autoBattle.setGuaJiState(false); }, false, false, true},
      {"screen gone", [&] { screen = nullptr; }, false, true, true},
      {"overdue",
       [&] {
         net.net_state_error();
         EXPECT_TRUE(autoBattle.isEnd());
       },
       false, false, false},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    bool pressed = false;
    screen = make<Node>();
    autoBattle.setGuaJiState(true);
    autoBattle.addGuajiView();
    autoBattle.start({screen.get(), [&] { pressed = true; }});
    c.happens();
    stage.seconds(2);
    EXPECT_EQ(pressed, c.pressed);
    EXPECT_EQ(autoBattle.isGuaJiState(), c.on);
    EXPECT_EQ(stage.scene().getChildByName("GuajiView") != nullptr, c.covered);
  }
}

// From 10000 on the figure is divided by 10000, so 123456 reads 12.3456. OneDecimal divides
// smaller ones too. percentLeft counts in thousandths: 1000 - 333 = 667, hence 66.7%.
TEST_F(Territory, FiguresInTenThousands) {
  EXPECT_EQ(wallExperience(9999, 25000), "9999/2.5万");
  EXPECT_EQ(wallExperience(10000, 123456), "1万/12.3456万");
  EXPECT_EQ(inTenThousands(5000, Wan::OneDecimal), "0.5万");
  EXPECT_EQ(percentLeft(333), "66.7%");
}

using Defence = PlayerScreenTest;

TEST_F(Defence, IsAskedForOnceAndAgainOnlyWhileItIsUnknown) {
  addFairyauRoutes(QKMessage::sharedMessage());
  const auto told = [&](const std::string& text) {
    answer<MsgAnsCastle>(msgType_FairyauCastle, text);
  };
  for (const bool known : {true, false}) {
    SCOPED_TRACE(known);
    const auto defence = make<DefendLayer>(true, false);
    stage.scene().addChild(defence);
    EXPECT_THAT(newRequest(), testing::EndsWith("opt: 12"));
    if (known) told("opt: 12");
    stage.seconds(1);
    stage.tap(defence->ui["btn_fazhen"].node());
    stage.frames(2);
    told("opt: 24");
    // Takes the request caused by the tap out of the way, so that the next check concerns what
    // follows the return to the defence.
    newRequest();
    stage.back();
    stage.frames(2);
    EXPECT_THAT(newRequest(), testing::EndsWith(known ? "opt: 24" : "opt: 12"));
    defence->close();
    stage.frames(2);
  }
}

TEST(WallPosts, MoveOneDefenderAndRefuseAFullWall) {
  // Five defenders fill a wall. Standing on 1 and ticking 3, then 1, frees a place (5 to 4) and
  // takes it again (back to 5). Ticking 0 leaves the wall, and a starting wall of 4, outside the
  // three, counts as none, so nobody is subtracted for it.
  const struct {
    int stands;
    std::vector<int> ticks;
    int chosen;
    std::vector<int> counts;
  } cases[] = {
      {0, {1}, 0, {5, 2, 0}}, {0, {2, 3}, 3, {5, 2, 1}}, {2, {1}, 2, {5, 2, 0}},
      {1, {0}, 0, {4, 2, 0}}, {1, {3, 1}, 1, {5, 2, 0}}, {4, {}, 0, {5, 2, 0}},
      {4, {3}, 3, {5, 2, 1}},
  };
  for (const auto& c : cases) {
    WallPosts posts({5, 2, 0}, c.stands);
    for (const int wall : c.ticks) posts.choose(wall);
    EXPECT_EQ(posts.chosen(), c.chosen) << &c - cases;
    EXPECT_EQ((std::vector{posts.defendersOf(1), posts.defendersOf(2), posts.defendersOf(3)}),
              c.counts)
        << &c - cases;
  }
}

TEST(StonePlan, PlacesFreeStonesOnListedKinds) {
  StonePlan plan(parsed<MsgCastleStoneInfo>("stone_num: 2 stone_list: [4, 0, 1]"));
  plan.add(5);
  EXPECT_FALSE(plan.changed());
  // Kind 1 goes from 4 to 5 and kind 3 from 1 to 2, which uses up both free stones; kind 2 then
  // gets none. Kind 5 above was not in the list of three and changed nothing.
  for (const int kind : {1, 3, 2}) plan.add(kind);
  EXPECT_TRUE(plan.changed());
  EXPECT_EQ(plan.free(), 0);
  EXPECT_EQ(plan.stones(), (std::vector{5, 0, 2}));

  // The player's additions are laid over the new numbers as far as the free stones reach: the one
  // on kind 1 takes the single stone (4 + 1 = 5), and the one on kind 3 is dropped.
  plan.follow(parsed<MsgCastleStoneInfo>("stone_num: 1 stone_list: [4, 1, 1]"));
  EXPECT_EQ(plan.free(), 0);
  EXPECT_EQ(plan.stones(), (std::vector{5, 1, 1}));
}

}  // namespace
}  // namespace plorx
