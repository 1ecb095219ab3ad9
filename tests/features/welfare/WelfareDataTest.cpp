/*
 * Sends answers about sign-in, online rewards and the seven days through the welfare routes and
 * reads back the red marks and the display orders. The tables are sequences, not separate cases:
 * each answer meets the state that the one before it left. Many answers leave lists out on
 * purpose, to show what is kept.
 */
#include "features/welfare/OnlineData.h"
#include "features/welfare/SevenLoginData.h"
#include "features/welfare/SignData.h"
#include "features/welfare/Welfare.h"
#include "msgonline.pb.h"
#include "msgseven.pb.h"
#include "msgsign.pb.h"
#include "net/MsgType.h"
#include "support/PlayerFixture.h"
#include "tables/ServerClock.h"

namespace plorx {
namespace {

class WelfareTest : public PlayerTest {
 protected:
  WelfareTest() { addWelfareRoutes(QKMessage::sharedMessage()); }
};

TEST_F(WelfareTest, TheSignInIsRedWhileTodayIsOpen) {
  // The third answer has no sign_info and keeps the red of the second. The fourth ends it by
  // day_sign_flag although a day is still open, the fifth by having no open day.
  const struct {
    const char* says;
    bool red;
  } cases[] = {
      {"", false},
      {"sign_info { sign_list { status: 1 } sign_list {} }", true},
      {"opt: 2", true},
      {"sign_info { day_sign_flag: 1 sign_list {} }", false},
      {"sign_info { sign_list { status: 1 } }", false},
  };
  for (const auto& c : cases) {
    answer<MsgAnsSign>(msgType_Sign, c.says);
    EXPECT_EQ(SignData::getInstance().getSignTips(), c.red) << c.says;
  }
}

TEST_F(WelfareTest, OnlineRewardsKeepEachListAndFlagUntilTheirOwnAnswer) {
  const OnlineData& data = OnlineData::getInstance();
  // Peaches listen to opt 3 and 4: the same list with status 2 changes nothing under opt 1 and
  // clears the mark under opt 4.
  const struct {
    const char* says;
    const char* red;  // online, power, peach, level
  } cases[] = {
      {"opt: 1 online_time: 3000 online_list { status: 2 } online_list { online: 3600 } "
       "online_list { status: 1 online: 60 } online_list { status: 7 }",
       "1000"},
      {"opt: 3 peach_list { status: 1 }", "1010"},
      {"opt: 4", "1010"},
      {"opt: 1 peach_list { status: 2 }", "1010"},
      {"opt: 4 peach_list { status: 2 }", "1000"},
      {"opt: 5 level_gift_info { level_gift_list { status: 1 } }", "1001"},
  };
  for (const auto& c : cases) {
    answer<MsgAnsOnline>(msgType_Online, c.says);
    std::string red;
    for (const bool tip :
         {data.getOnlineTips(), data.getPowerTips(), data.getPeachTips(), data.getLevelTips()}) {
      red += tip ? '1' : '0';
    }
    EXPECT_EQ(red, c.red) << c.says;
  }
  // Ready comes first (2), then waiting (1), then taken (0); the entry with status 7 is left out.
  EXPECT_EQ(data.onlineOrder(), (std::vector<int>{2, 1, 0}));
  // 3600 seconds are needed and 3000 are done, so 600 remain; the 2 allow for time that passes
  // during the test.
  EXPECT_NEAR(data.dueTime(1).value() - ServerClock::getInstance().getNowTime(), 600, 2);
  EXPECT_FALSE(data.dueTime(2));
}

TEST_F(WelfareTest, SevenDaysCountTheirStagesInAnOrderOfTheirOwn) {
  const SevenLoginData& data = SevenLoginData::getInstance();
  std::string days = "time: 5";
  for (const int stage : {1, 0, 2, 0, 1, 2, 2}) {
    days += " seven_info { stage: " + std::to_string(stage) + " }";
  }
  answer<MsgAnsSeven>(msgType_Seven, days);
  answer<MsgAnsSeven>(msgType_Seven, "day: 2");
  // Stage 0 comes first (days 1, 3), then stage 2 (2, 5, 6), then stage 1 (0, 4), each in rising
  // order. The answer with only a day left the list alone.
  EXPECT_EQ(data.dayOrder(), (std::vector<int>{1, 3, 2, 5, 6, 0, 4}));
  EXPECT_TRUE(data.getSevenTips());
  // The new list replaces the seven days; were it appended, the open days of stage 0 would keep
  // the mark red.
  answer<MsgAnsSeven>(msgType_Seven, "seven_info { stage: 1 } seven_info { stage: 2 }");
  EXPECT_FALSE(data.getSevenTips());
}

}  // namespace
}  // namespace plorx
