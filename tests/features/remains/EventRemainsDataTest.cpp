/*
 * Tells EventRemainsData about its stages through the message routes and checks the merged state,
 * the rules read from it and the requests sent. Stages are found by their type number, so an
 * answer may name a few of them in any order. The rules then decide from the flags of a stage what
 * its button says and does. Requests take their stage from the one selected before.
 */
#include "features/remains/EventRemainsData.h"

#include "features/remains/Remains.h"
#include "msggoddess.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "runtime/Fill.h"
#include "runtime/Texts.h"
#include "support/PlayerFixture.h"

namespace plorx {
namespace {

class EventRemainsDataTest : public PlayerTest {
 protected:
  EventRemainsDataTest() { addRemainsRoutes(QKMessage::sharedMessage()); }
};

TEST_F(EventRemainsDataTest, StagesMergeByTheirNumber) {
  EventRemainsData& remains = EventRemainsData::getInstance();
  remains.setCurrentSelectStage(2);
  // Each case adds to the state of the one before. In the second, type 3 is new and goes to the
  // end, while type 2 changes in its place and keeps its cards. An explicit soul_flag of 0
  // overwrites the 1, where a field that is not told would have stayed. In the third the team_list
  // arrives and the card_list goes.
  const struct {
    const char *answer, *held;
  } cases[] = {
      {"opt: 1 refresh_gold: 9 goddess_info { type: 1 stage: 3 } "
       "goddess_info { type: 2 soul_flag: 1 card_list { id: 7 } card_list { id: 8 } }",
       "opt: 1 refresh_gold: 9 goddess_info { type: 1 stage: 3 } "
       "goddess_info { type: 2 soul_flag: 1 card_list { id: 7 } card_list { id: 8 } }"},
      {"opt: 4 goddess_info { type: 3 } goddess_info { type: 2 soul_flag: 0 }",
       "opt: 4 refresh_gold: 9 goddess_info { type: 1 stage: 3 } "
       "goddess_info { type: 2 soul_flag: 0 card_list { id: 7 } card_list { id: 8 } } "
       "goddess_info { type: 3 }"},
      // The picked card and those beside it are gone.
      {"opt: 3 goddess_info { type: 2 team_list { id: 7 } }",
       "opt: 3 refresh_gold: 9 goddess_info { type: 1 stage: 3 } "
       "goddess_info { type: 2 soul_flag: 0 team_list { id: 7 } } goddess_info { type: 3 }"},
  };
  for (const auto& c : cases) {
    answer<MsgAnsGoddess>(msgType_EventRemains, c.answer);
    EXPECT_EQ(describe(remains.getMsgAns()), c.held) << c.answer;
  }
}

TEST_F(EventRemainsDataTest, RulesReadMissingEntriesAsNothing) {
  const EventRemainsData& remains = EventRemainsData::getInstance();
  // Nothing has been told yet, so even a stage that is not there must give a harmless value.
  EXPECT_EQ(remains.resetKind(5), EventRemainsData::RESET_NOT_NEEDED);
  EXPECT_FALSE(remains.hasPassAward());
  answer<MsgAnsGoddess>(msgType_EventRemains,
                        "opt: 1 soul_gold_list { num: 2 gold: 50 } goddess_info { type: 1 "
                        "reset_flag: 1 } goddess_info { type: 2 reset_flag: 2 stage: 4 "
                        "total_stage: 4 pass_flag: 1 }");
  // One stage with a pass_flag of 1 is enough for this.
  EXPECT_TRUE(remains.hasPassAward());
  // A reset_flag of 1 allows the reset and 2 refuses it.
  EXPECT_EQ(remains.whyNotReset(1), "");
  EXPECT_EQ(remains.whyNotReset(2), txt("txt_m_chongzhicishuwan"));
  EXPECT_EQ(remains.whyNotFight(1, 0), "");
  EXPECT_EQ(remains.whyNotFight(2, 0), txt("txt_qingxuanzexiayigeyingxiong"));
}

TEST_F(EventRemainsDataTest, SomeAnswersTellTheirListWhole) {
  EventRemainsData& remains = EventRemainsData::getInstance();
  remains.setCurrentSelectStage(2);
  // Gives the operation and how many entries stage 2 has left after an answer without lists.
  // Operation 2 empties the team, 3 and 8 empty the awards, and 1 and 4 keep both.
  const struct {
    int opt, team, awards;
  } cases[] = {{1, 1, 1}, {2, 0, 1}, {3, 1, 0}, {4, 1, 1}, {8, 1, 0}};
  for (const auto& c : cases) {
    // Fills both stages again before each case. The lists are replaced and not added to, or the
    // counts would grow with every round.
    answer<MsgAnsGoddess>(msgType_EventRemains,
                          "opt: 1 goddess_info { type: 1 team_list {} award_list {} } "
                          "goddess_info { type: 2 team_list {} award_list {} }");
    answer<MsgAnsGoddess>(msgType_EventRemains,
                          "opt: " + std::to_string(c.opt) + " goddess_info { type: 2 }");
    EXPECT_EQ(remains.getStageInfo(2).team_list_size(), c.team) << c.opt;
    EXPECT_EQ(remains.getStageInfo(2).award_list_size(), c.awards) << c.opt;
    EXPECT_EQ(describe(remains.getStageInfo(1)), "type: 1 team_list { } award_list { }") << c.opt;
  }
}

TEST_F(EventRemainsDataTest, TheButtonsTextAndStepFollowTheirOwnRules) {
  using enum EventRemainsData::Step;
  // The text and the step can differ for one state. With all 4 won, an award waiting and a
  // reset_flag of 1, the button reads as a reset but first claims the award. For the step, pass
  // comes before reset, and with neither a card is chosen.
  const struct {
    int entered, won, pass, reset;
    const char* text;
    EventRemainsData::Step step;
  } cases[] = {
      {0, 0, 0, 0, "挑战", CHOOSE_CARD},     {0, 0, 0, 2, "挑战", RESET},
      {1, 1, 0, 0, "继续挑战", CHOOSE_CARD}, {1, 1, 0, 1, "继续挑战", RESET},
      {1, 2, 0, 0, "挑战", CHOOSE_CARD},     {1, 4, 1, 0, "领取奖励", CLAIM_AWARD},
      {1, 4, 1, 1, "重置", CLAIM_AWARD},     {1, 4, 0, 2, "重置", RESET},
  };
  for (const auto& c : cases) {
    // All four flags are written even when they are 0, because a field left out would keep the
    // value from the case before.
    const std::string told = fill(
        "goddess_info { type: 2 total_stage: 4 enter_flag: %d stage: %d pass_flag: %d "
        "reset_flag: %d }",
        c.entered, c.won, c.pass, c.reset);
    answer<MsgAnsGoddess>(msgType_EventRemains, told);
    EXPECT_EQ(EventRemainsData::getInstance().buttonText(2), c.text) << told;
    EXPECT_EQ(EventRemainsData::getInstance().nextStep(2), c.step) << told;
  }
}

TEST_F(EventRemainsDataTest, BoxesArePricedByTheirNumber) {
  answer<MsgAnsGoddess>(msgType_EventRemains,
                        "soul_gold_list { num: 1 gold: 5 } soul_gold_list { num: 2 gold: 0 } "
                        "soul_gold_list { num: 3 gold: 50 }");
  // The first value is the price told for that number of the box. Box 2 is listed with a price of
  // 0 and box 4 is not listed at all: the price is the same, but the last value tells them apart.
  const EventRemainsData::BoxOffer offers[] = {
      {5, 1, false}, {0, 1, true}, {50, 3, true}, {0, 1, false}};
  int boxes = 0;
  for (const auto& offer : offers) {
    EXPECT_EQ(EventRemainsData::getInstance().boxOffer(++boxes), offer) << boxes;
  }
}

TEST_F(EventRemainsDataTest, RequestsNameTheSelectedStage) {
  EventRemainsData& remains = EventRemainsData::getInstance();
  // Reads the last body sent back into a message, so that the comparison is by fields and not by
  // bytes.
  const auto sent = [&] {
    MsgReqGoddess request;
    EXPECT_TRUE(request.ParseFromString(socket().sent.back().body));
    return describe(request);
  };
  remains.eventRemainsMsgReqOpt(EventRemainsData::GET_INFO);
  // Without a selection the request carries type 0.
  EXPECT_EQ(sent(), "gid: 0 opt: 1 type: 0");
  remains.setCurrentSelectStage(4);
  remains.startFight(0, 0, 22001);
  // The two zeros given to startFight leave no field behind in attack_item. The charm alone is
  // sent.
  EXPECT_EQ(sent(), "gid: 0 opt: 3 type: 4 attack_item { charm_id: 22001 }");
}

}  // namespace
}  // namespace plorx
