/*
 * Tests what a draw costs and whether it is sent, how answers of the server update BonusData, how
 * possible prizes are sorted into tabs and how a price is coloured. tell hands in a server answer
 * as text. draw then returns an Offer with the payment, the price and the reasons against it, and
 * sends a request just when the offer is allowed.
 */
#include "features/lottery/Lottery.h"

#include "features/lottery/BonusData.h"
#include "features/lottery/BonusDropItemLayer.h"
#include "features/lottery/BonusScene.h"
#include "msglottery.pb.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "support/PlayerScreenFixture.h"
#include "widgets/Price.h"

namespace plorx {
namespace {

using Offer = BonusData::Offer;

class LotteryTest : public PlayerTest {
 protected:
  LotteryTest() { addLotteryRoutes(QKMessage::sharedMessage()); }
  void tell(const std::string& text) { answer<MsgAnsLottery>(msgType_Bonus, text); }

  BonusData& lottery = BonusData::getInstance();
};

// A moment long past and the largest signed 32-bit time, so that the result does not depend on the
// day on which the test runs.
constexpr const char* kPast = " time_next: 1 ";
constexpr const char* kFuture = " time_next: 2147483647 ";

TEST_F(LotteryTest, ADrawIsSentOnlyWhenItCanBePaid) {
  // A draw is free if free_num is left and time_next has passed, but a free draw does not cover
  // ten: those cost 900. Area 3 asks for payment even then. Tickets pay for the whole count or not
  // at all, so 9 tickets leave ten draws at 900 gold, while 10 tickets cover them.
  const struct {
    int area, count;
    std::string state;
    int purse;  // coins or premium currency, whichever the area takes
    Offer::Payment payment;
    int price;
    // Ten draws on top of 48 make 58 and exceed the limit of 50; a single one makes 49 and fits. A
    // free draw is possible even at 50.
    bool usedUp;
    // Code for what is lacking: 303 for coins, 306 for premium currency, 0 if the purse suffices.
    int shortage;
  } cases[] = {
      {1, 1, "free_num: 1 day_times: 50" + std::string(kPast), 0, Offer::Free, 0, false, 0},
      {1, 1, "free_num: 1" + std::string(kFuture), 99, Offer::Coins, 100, false, 303},
      {1, 1, "free_num: 0" + std::string(kPast), 99, Offer::Coins, 100, false, 303},
      {1, 1, "day_times: 48", 100, Offer::Coins, 100, false, 0},
      {1, 10, "day_times: 48", 900, Offer::Coins, 900, true, 0},
      {1, 10, "free_num: 1" + std::string(kPast), 899, Offer::Coins, 900, false, 303},
      {2, 1, "ticket_list { item_num: 1 }", 0, Offer::Tickets, 1, false, 0},
      {2, 10, "ticket_list { item_num: 9 }", 0, Offer::Gold, 900, false, 306},
      {2, 10, "ticket_list { item_num: 10 }", 0, Offer::Tickets, 10, false, 0},
      {2, 1, "", 99, Offer::Gold, 100, false, 306},
      {3, 1, "free_num: 1" + std::string(kPast), 100, Offer::Gold, 100, false, 0},
      {3, 1, "vip_limit: 3", 100, Offer::Gold, 100, false, 0},
  };
  GameRole& role = GameRole::getRole();
  for (const auto& c : cases) {
    SCOPED_TRACE(std::to_string(c.area) + " x" + std::to_string(c.count) + " " + c.state);
    const std::string area =
        " lottery_info_list { cost_single: 100 cost_multi: 900 times_limit: 50 " + c.state + " }";
    // The three areas get the same state, so that differences between them come from their own
    // rules.
    tell(area + area + area);
    // The other purse is emptied, so that a draw charged to the wrong currency would show as a
    // shortage.
    role.jinqian = c.area == 1 ? c.purse : 0;
    role.xianyu = c.area == 1 ? 0 : c.purse;
    const Offer offer = lottery.draw(c.area, c.count, {});
    EXPECT_EQ(offer.payment, c.payment);
    EXPECT_EQ(offer.price, c.price);
    EXPECT_EQ(offer.usedUp, c.usedUp);
    EXPECT_EQ(offer.closed, c.state == "vip_limit: 3");
    EXPECT_EQ(offer.shortage, c.shortage);
    EXPECT_EQ(newRequest() != "", offer.allowed());
  }
}

TEST_F(LotteryTest, NothingIsDrawnInAnAreaThatTheServerLeftOut) {
  GameRole::getRole().xianyu = 100;
  // The answer holds two areas. Asking for the third must give an offer that is not allowed
  // instead of reading past the list.
  tell("lottery_info_list {} lottery_info_list { free_num: 1" + std::string(kPast) + "}");
  EXPECT_TRUE(lottery.hasFreeDraw());
  EXPECT_FALSE(lottery.draw(3, 1, {}).allowed());
}

TEST_F(LotteryTest, ADrawKeepsTheAreasAndNewsKeepTheDrawnItems) {
  tell("opt: 1 lottery_info_list { cost_single: 5 }");
  // This answer names items and no areas, the next one areas and no items. Either must leave the
  // other's part alone, and new areas replace the old ones instead of being appended.
  tell("opt: 2 item_list { item_id: 17 }");
  tell("opt: 1 lottery_info_list { cost_single: 6 }");
  EXPECT_EQ(lottery.getArea(1).cost_single(), 6);
  EXPECT_EQ(lottery.getMsgAns().item_list_size(), 1);
  tell("opt: 3");
  EXPECT_EQ(lottery.getMsgAns().item_list_size(), 0) << "old prizes would be shown as new";
}

TEST_F(LotteryTest, TheDropListGoesByKindAndThenByQuality) {
  // Of these 14 ids the tabs hold 12; 17 and 999999 belong to no tab and are left out.
  const DropTabs tabs = sortDrops(std::vector{21001, 22001, 20006, 37001, 9006, 24101, 17, 23101,
                                              20005, 23111, 37005, 9001, 22015, 999999});
  EXPECT_EQ(tabs[0], (std::vector{9001, 9006, 20005, 20006}));
  EXPECT_EQ(tabs[1], (std::vector{37005, 37001}));
  EXPECT_EQ(tabs[2], (std::vector{23111, 23101, 24101, 22015, 22001, 21001}));
}

using LotteryScreenTest = PlayerScreenTest;

TEST_F(LotteryScreenTest, WhatTakesNoMoneyIsNeverRed) {
  const View price = View(stage.scene()).addLayout("1bonus/price");
  const Color enough = price["amount"]->color();
  for (const Offer::Payment payment : {Offer::Free, Offer::Tickets}) {
    // The role cannot pay this, so the label turns to the colour of a shortage first. The offer
    // after it has to take that colour back.
    showOffer(price, {Offer::Coins, 100});
    EXPECT_EQ(price["amount"]->color(), kShortColor);
    showOffer(price, {payment, 1});
    // Time passes before the check, so that a colour change still running on the label could not
    // escape it.
    stage.seconds(0.5);
    EXPECT_EQ(price["amount"]->color(), enough);
  }
}

}  // namespace
}  // namespace plorx
