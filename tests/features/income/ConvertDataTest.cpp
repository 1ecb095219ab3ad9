/*
 * Checks the purchases paid with gold: the prices and limits kept from server answers, the reasons
 * that rule out a purchase, the log of conversions and the queue that sends them singly.
 * ConvertData holds the offers, while GameRole holds the gold, stamina and energy they are checked
 * against, and some values go on to the common bar and other shared data. The queue has no part in
 * that state and is tested by itself.
 */
#include "features/income/ConvertData.h"

#include "features/income/ConvertQueue.h"
#include "features/income/Income.h"
#include "msgincome.pb.h"
#include "net/MsgType.h"
#include "player/AnsDataManager.h"
#include "player/GameRole.h"
#include "support/PlayerFixture.h"
#include "tables/GameData.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {
namespace {

using Obstacle = ConvertData::Obstacle;

struct ConvertDataTest : PlayerTest {
  ConvertDataTest() { addIncomeRoutes(QKMessage::sharedMessage()); }

  ConvertData& income = ConvertData::getInstance();
  GameRole& role = GameRole::getRole();
};

// The silver list puts the tenfold offer first on purpose: the price of one conversion must come
// from the entry with times 1, so it is 10 and not 90. Purchases used are the limit less what
// remains, for stamina 3 - 1 = 2.
constexpr const char* kAll = R"(opt: 1 income_info {
  silver_info { less_times: 2 times_limit: 5 silver_list { gold: 90 silver: 9000 times: 10 }
                silver_list { gold: 10 silver: 1000 times: 1 } }
  wakan_info { less_times: 0 times_limit: 5 wakan_list { gold: 1 wakan: 70 times: 1 } }
  vitality_info { gold: 20 vitality: 60 less_times: 1 times_limit: 3 change_limit: 50 }
  energy_info { gold: 20 energy: 5 less_times: 1 times_limit: 4 }
  skill_point_info { gold: 30 skill_point: 10 }
  move_info { gold: 40 energy: 3 less_times: 2 times_limit: 6 move_num: 10 consume_num: 7 } })";

TEST_F(ConvertDataTest, WhatAnAnswerLeavesOutStays) {
  const auto held = [&] {
    const BarCount points = CommonBar::getInstance().getIconCountById(BAR_XINGDONGLI);
    return std::vector<int64_t>{income.conversion(ConvertData::CONVERT_MONEY).gold,
                                income.energyPurchases().limit,
                                income.staminaPurchases().used,
                                points.amount,
                                *points.cap,
                                AnsDataManager::getInstance().income_skill_cost};
  };
  // Steps build on each other, so the price of 12 from the third one must still stand in the last.
  // The records in that last answer have no gold price, which marks them as unfilled, and their
  // other numbers are ignored too: the action points stay at 7, not 9.
  const struct {
    const char* answer;
    std::vector<int64_t> held;
  } steps[] = {
      {kAll, {10, 4, 2, 7, 10, 30}},
      {"opt: 5", {10, 4, 2, 7, 10, 30}},
      {"opt: 2 income_info { silver_info { silver_list { gold: 12 times: 1 } } }",
       {12, 4, 2, 7, 10, 30}},
      // Records that the server has left unfilled.
      {"opt: 1 income_info { vitality_info { times_limit: 9 } move_info { consume_num: 9 } "
       "skill_point_info { gold: 0 } }",
       {12, 4, 2, 7, 10, 30}},
  };
  for (const auto& step : steps) {
    answer<MsgAnsIncome>(msgType_Income, step.answer);
    EXPECT_EQ(held(), step.held) << step.answer;
  }
}

TEST_F(ConvertDataTest, WhatCannotBeBoughtIsKnownBeforeAsking) {
  answer<MsgAnsIncome>(msgType_Income, kAll);
  // Cases come in pairs around a border. Gold equal to the price is enough, 10 passes and 9 does
  // not. Stamina may be 500 but not 501, and energy 44 but not 45. CONVERT_FAIRY has less_times 0,
  // so even 99 gold cannot help.
  const struct {
    ConvertData::Opt opt;
    int gold, stamina, energy;
    Obstacle why;
  } cases[] = {
      {ConvertData::CONVERT_MONEY, 10, 0, 0, Obstacle::none},
      {ConvertData::CONVERT_MONEY, 9, 0, 0, Obstacle::tooLittleGold},
      {ConvertData::CONVERT_FAIRY, 99, 0, 0, Obstacle::noneLeft},
      {ConvertData::BUY_POWER, 20, 500, 0, Obstacle::none},
      {ConvertData::BUY_POWER, 20, 501, 0, Obstacle::full},
      {ConvertData::BUY_POWER, 19, 500, 0, Obstacle::tooLittleGold},
      {ConvertData::BUY_FAIRY, 0, 0, 44, Obstacle::none},
      {ConvertData::BUY_FAIRY, 0, 0, 45, Obstacle::full},
      {ConvertData::BUY_MOVE, 40, 0, 0, Obstacle::none},
      {ConvertData::BUY_MOVE, 39, 0, 0, Obstacle::tooLittleGold},
  };
  for (const auto& c : cases) {
    // All three values are set for each case, so no case depends on the one before.
    role.xianyu = c.gold;
    role.tili = c.stamina;
    role.energy = c.energy;
    EXPECT_EQ(income.whyNot(c.opt), c.why) << c.opt << ", " << c.gold;
  }
}

TEST_F(ConvertDataTest, APurchaseWaitsForItsOwnAnswer) {
  int answered = 0;
  income.reqIncome(ConvertData::BUY_POWER, {&income, [&] { ++answered; }});
  // A full answer with opt 1 may arrive while the purchase is under way. It updates the offers but
  // must not run the callback, which waits for opt 5.
  answer<MsgAnsIncome>(msgType_Income, kAll);
  EXPECT_EQ(answered, 0);
  answer<MsgAnsIncome>(msgType_Income, "opt: 5");
  EXPECT_EQ(answered, 1);
}

TEST_F(ConvertDataTest, TheLogKeepsTheLastTenConversionsAndNothingElse) {
  const auto tell = [&](int opt, int gold) {
    answer<MsgAnsIncome>(msgType_Income, "opt: " + std::to_string(opt) +
                                             " income_info { silver_info { silver_log { gold: " +
                                             std::to_string(gold) +
                                             " } silver_log { gold: 99 } } }");
  };
  // One entry is logged per answer, the first silver_log; the 99 behind it is left out. Eleven
  // conversions therefore leave 2 to 11, the oldest having dropped out.
  for (int gold = 1; gold <= 11; ++gold) tell(ConvertData::CONVERT_MONEY, gold);
  // Neither answer is a silver conversion, so the silver_log they carry goes into no log, not even
  // that of CONVERT_FAIRY.
  tell(ConvertData::GET_INFO, 50);
  tell(ConvertData::CONVERT_FAIRY, 60);
  const auto& log = income.log(ConvertData::CONVERT_MONEY);
  ASSERT_EQ(log.size(), 10u);
  EXPECT_EQ(log.front().gold, 2);
  EXPECT_EQ(log.back().gold, 11);
  EXPECT_TRUE(income.log(ConvertData::CONVERT_FAIRY).empty());
}

TEST(ConvertQueueTest, OneGoesAtATimeAndARefusalDropsTheRest) {
  ConvertQueue queue;
  // The second number limits the total on order: 10 fits into 12, but 3 more would make 13.
  EXPECT_TRUE(queue.order(10, 12));
  EXPECT_FALSE(queue.order(3, 12));
  EXPECT_TRUE(queue.next());
  EXPECT_FALSE(queue.next()) << "the answer is slow";
  // Nine wait and one is on its way. Without counting that one, 9 + 3 = 12 would be let through
  // and exceed the limit once it is answered.
  EXPECT_FALSE(queue.order(3, 12)) << "the one on its way still counts";
  queue.answered();
  // After the answer nine are left and the limit is 11, so one more fits.
  EXPECT_TRUE(queue.order(1, 11));
  EXPECT_TRUE(queue.next());
  queue.refused();
  EXPECT_TRUE(queue.empty());
  EXPECT_FALSE(queue.next());
}

TEST_F(ConvertDataTest, OnlyCollectingStartsTheSpiritPowerAnew) {
  const std::string tick =
      " income_info { wakan_extra { tick_info { time_interval: 60 restore_limit: 900 } } }";
  answer<MsgAnsIncome>(msgType_Income, "opt: 1" + tick);
  // The same tick data is ignored under opt 1, so merely looking at the offers does not restart
  // the gathering.
  EXPECT_EQ(role.MAX_HOOK_LINGLI, 0);
  answer<MsgAnsIncome>(msgType_Income, "opt: 8" + tick);
  EXPECT_EQ(role.MAX_HOOK_LINGLI, 900);
  EXPECT_EQ(GameData::getInstance().HOOK_LINGLI_CD, 60);
  // An answer to collecting without tick_info keeps the earlier limit instead of setting it to 0.
  answer<MsgAnsIncome>(msgType_Income, "opt: 8 income_info { wakan_extra {} }");
  EXPECT_EQ(role.MAX_HOOK_LINGLI, 900);
}

}  // namespace
}  // namespace plorx
