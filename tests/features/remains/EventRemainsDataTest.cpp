#include "features/remains/EventRemainsData.h"

#include "features/remains/Remains.h"
#include "msggoddess.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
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
  EXPECT_EQ(remains.resetKind(5), EventRemainsData::RESET_NOT_NEEDED);
  EXPECT_EQ(remains.soulPrice(1), 0);
  EXPECT_FALSE(remains.hasPassAward());
  answer<MsgAnsGoddess>(msgType_EventRemains,
                        "opt: 1 soul_gold_list { num: 2 gold: 50 } goddess_info { type: 1 "
                        "reset_flag: 1 } goddess_info { type: 2 reset_flag: 2 stage: 4 "
                        "total_stage: 4 pass_flag: 1 }");
  EXPECT_EQ(remains.soulPrice(2), 50);
  EXPECT_TRUE(remains.hasPassAward());
  EXPECT_EQ(remains.whyNotReset(1), "");
  EXPECT_EQ(remains.whyNotReset(2), txt("txt_m_chongzhicishuwan"));
  EXPECT_EQ(remains.whyNotFight(1, 0), "");
  EXPECT_EQ(remains.whyNotFight(2, 0), txt("txt_qingxuanzexiayigeyingxiong"));
}

TEST_F(EventRemainsDataTest, RequestsNameTheSelectedStage) {
  EventRemainsData& remains = EventRemainsData::getInstance();
  const auto sent = [&] {
    MsgReqGoddess request;
    EXPECT_TRUE(request.ParseFromString(socket().sent.back().body));
    return describe(request);
  };
  remains.eventRemainsMsgReqOpt(EventRemainsData::GET_INFO);
  EXPECT_EQ(sent(), "gid: 0 opt: 1 type: 0");
  remains.setCurrentSelectStage(4);
  remains.startFight(0, 0, 22001);
  EXPECT_EQ(sent(), "gid: 0 opt: 3 type: 4 attack_item { charm_id: 22001 }");
}

}  // namespace
}  // namespace plorx
