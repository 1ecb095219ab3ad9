/*
 * Explore answers, followed where needed by a notify answer, drive the ExploreData singleton, and
 * the tests look at which fields survive, which callbacks run and when a victory counts. The opt
 * of an answer decides which held parts it may change or drop. Requests are registered first and
 * completed by later answers, so the order of the calls is essential.
 */
#include "features/explore/ExploreData.h"

#include "features/explore/Explore.h"
#include "msgcomm.pb.h"
#include "msgexplore.pb.h"
#include "msgnotify.pb.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "support/PlayerFixture.h"

namespace plorx {
namespace {

struct ExploreDataTest : PlayerTest {
  ExploreDataTest() { addExploreRoutes(QKMessage::sharedMessage()); }
  void tell(const std::string& text) { answer<MsgAnsExplore>(msgType_Explore, text); }

  // Bound after the PlayerTest base is built and before the constructor body adds the routes.
  ExploreData& explore = ExploreData::getInstance();
};

TEST_F(ExploreDataTest, WhatOneEventBroughtIsNotCarriedToTheNext) {
  // Seven values are flattened to ints so that one comparison covers them; skipsFight counts as 0
  // or 1.
  const auto held = [&] {
    const MsgAnsExplore& data = explore.getAnsMsg();
    return std::vector<int>{
        explore.stepOf(1),         data.luck_num(),
        data.history_size(),       data.item_list_size(),
        explore.skipsFight(),      data.event_unit().item_list().item_info_size(),
        data.event_unit().dlg_id()};
  };
  // Each row builds on the state left by those above. Opt 1 and opt 3 do not take the luck they
  // carry, opt 7 does. An empty event_unit in opt 7 clears the event's items but keeps dialog 7,
  // which goes with the next opt 3. A bare opt 2 empties the history and keeps step 8.
  const struct {
    const char* answer;
    std::vector<int> held;
  } steps[] = {
      {"opt: 2 step: 5 luck_num: 3 history { event_id: 1 } item_list {} change_type: 2 "
       "event_unit { dlg_id: 7 item_list { item_info {} } }",
       {5, 3, 1, 1, 1, 1, 7}},
      {"opt: 1 luck_num: 9", {5, 3, 1, 0, 0, 1, 7}},
      {"opt: 7 step: 8 luck_num: 9 event_unit {}", {8, 9, 1, 0, 0, 0, 7}},
      {"opt: 2", {8, 9, 0, 0, 0, 0, 7}},
      {"opt: 3 luck_num: 1", {8, 9, 0, 0, 0, 0, 0}},
  };
  for (const auto& step : steps) {
    tell(step.answer);
    EXPECT_EQ(held(), step.held) << step.answer;
  }
}

TEST_F(ExploreDataTest, AFightMeetsNobodyOfTheLastOne) {
  tell("opt: 3 event_unit { enemy_list {} summon_card_info {} }");
  // Opt 6 adds to the running fight and leaves its enemies; the next opt 3 starts afresh, so the
  // summoned cards are gone.
  tell("opt: 6 event_unit { attack_team {} }");
  EXPECT_TRUE(explore.getAnsMsg().event_unit().has_enemy_list());
  tell("opt: 3 event_unit { enemy_list {} }");
  EXPECT_TRUE(explore.getAnsMsg().event_unit().has_enemy_list());
  EXPECT_FALSE(explore.getAnsMsg().event_unit().has_summon_card_info());
}

TEST_F(ExploreDataTest, TheListCountsOpenDifficulties) {
  GameRole::getRole().teamLevel = 30;
  // Two conditions open a difficulty: id 2 counts the first two, so the third step, 60, is ignored
  // even at level 90, and difficulty 2 also needs team level 30.
  tell("opt: 1 id: 2 step: 40 step: 50 step: 60");
  EXPECT_EQ(explore.progressOf(2), 50);
  GameRole::getRole().teamLevel = 90;
  EXPECT_EQ(explore.progressOf(3), 0) << "not counted by the server";
  GameRole::getRole().teamLevel = 29;
  EXPECT_EQ(explore.progressOf(2), 0) << "closed";
}

TEST_F(ExploreDataTest, AnEventIsDoneWhenTheRoleHasChanged) {
  int done = 0;
  explore.reportEvent(1, {.event = ExploreData::eTREE, .result = 2, .steps = 3},
                      {this, [&] { ++done; }});
  // The accepted result alone does not run the callback; it waits for the notify answer that
  // follows.
  tell("opt: 7");
  EXPECT_EQ(done, 0);
  answer<MsgAnsNotify>(msgType_Notify, "");
  EXPECT_EQ(done, 1);
}

TEST_F(ExploreDataTest, ARequestWaitsForItsOwnAnswerButAResultTakesTheFinish) {
  int prepared = 0, reported = 0;
  explore.sendReq(ExploreData::PREPARE, 1, {this, [&] { ++prepared; }});
  explore.reportEvent(1, {.event = ExploreData::eSPACE, .result = 1}, {this, [&] { ++reported; }});
  // Neither opt 1 nor a notify completes one of the two pending requests.
  tell("opt: 1");
  answer<MsgAnsNotify>(msgType_Notify, "");
  EXPECT_EQ(prepared + reported, 0);
  tell("opt: 2");
  // Opt 8 completes the report without a further notify, and its items become the summary. A later
  // opt 1 keeps that summary, opt 2 drops it.
  tell("opt: 8 item_list { item_id: 17 }");
  EXPECT_EQ(prepared, 1);
  EXPECT_EQ(reported, 1);
  EXPECT_TRUE(CMessageHandlerManager::getInstance().awaited().empty());

  tell("opt: 1");
  ASSERT_TRUE(explore.summary());
  EXPECT_EQ(explore.summary()->item_list_size(), 1);
  tell("opt: 2");
  EXPECT_FALSE(explore.summary()) << "another board";
}

TEST_F(ExploreDataTest, ASparedMoveIsNotWalkedAgain) {
  tell("opt: 3 step: 10 step: 97 move_step: 3 change_type: 2");
  // Step 97 plus the 3 spared moves makes 100. Settling writes that to difficulty 2 and clears
  // move_step, so the same moves cannot be added twice; difficulty 1 stays at 10.
  explore.settleMove(2, 100);
  EXPECT_EQ(explore.stepOf(1), 10);
  EXPECT_EQ(explore.stepOf(2), 100);
  EXPECT_EQ(explore.getAnsMsg().move_step(), 0);
}

TEST_F(ExploreDataTest, ATrialAlwaysBringsItsReward) {
  const struct {
    int event, result;
    bool reward;
  } cases[] = {{ExploreData::eLUYUQIXI, 0, false},
               {ExploreData::eLUYUQIXI, 1, true},
               {ExploreData::NiRenShiLian, 0, true}};
  // The third row follows one that ended in victory, so it also checks that the flag is reset
  // before the new outcome is accepted. NiRenShiLian counts as won even with result 0.
  for (const auto& c : cases) {
    explore.prepareFight(1, c.event, 4);
    MsgReqExplore outcome;
    outcome.set_event_result(c.result);
    explore.reportFight(outcome);
    EXPECT_FALSE(explore.m_bCombatVictory) << "not before the server has accepted it";
    tell("opt: 7");
    answer<MsgAnsNotify>(msgType_Notify, "");
    EXPECT_EQ(explore.m_bCombatVictory, c.reward) << c.event << ", " << c.result;
  }
}

}  // namespace
}  // namespace plorx
