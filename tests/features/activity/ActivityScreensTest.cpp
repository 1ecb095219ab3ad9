/*
 * Drives the activity pages from both ends: an answer written as protobuf text is encoded and
 * pushed through QKMessage, then the test reads the page's nodes, taps them and looks at the
 * request that went out. Tests with a page show it first and tell it the answer afterwards. The
 * fixture holds one page at a time, and ShareTest adds a recording share kit. The last tests check
 * carnival texts, discounts and bundle counts without a page.
 */
#include <gmock/gmock.h>

#include "engine/controls/Button.h"
#include "engine/controls/ListView.h"
#include "features/activity/Activity.h"
#include "features/activity/ActivityData.h"
#include "features/activity/ActivitySelectLayer.h"
#include "features/activity/CarnivalTasks.h"
#include "features/activity/DiscountGoods.h"
#include "features/activity/tabs/Pages.h"
#include "net/MsgType.h"
#include "runtime/AppConfig.h"
#include "support/PlayerScreenFixture.h"
#include "support/RecordingShareKit.h"
#include "tables/ModuleId.h"
#include "tables/Row.h"
#include "ui/ModulesManager.h"

namespace plorx {
namespace {

using testing::HasSubstr;

class ActivityScreensTest : public PlayerScreenTest {
 protected:
  ActivityScreensTest() { addActivityRoutes(QKMessage::sharedMessage()); }

  View show(const Ref<Window>& page) {
    if (m_page) m_page->close();
    m_page = page;
    stage.scene().addChild(page);
    return page->ui;
  }
  void leave() {
    // The member is emptied before close() runs, so a later show() doesn't close the same page
    // again. A page must be open, as the pointer isn't checked.
    std::exchange(m_page, nullptr)->close();
    stage.frames(2);
  }
  // An answer of any family, at that time of the server.
  void tell(int id, const std::string& text, int now = 0) {
    const std::unique_ptr<google::protobuf::Message> body(MessageFamily::find(id)->answer->New());
    // A failed ASSERT returns from tell() only; the calling test runs on without the answer.
    ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(text, body.get())) << text;
    PBMsgHead head;
    head.set_msgid(id);
    head.set_time(now);
    QKMessage::sharedMessage().decodeChar(head.SerializeAsString(), body->SerializeAsString());
  }
  void tap(const View& node) {
    stage.seconds(1);
    stage.tap(node.node());
    stage.frames(2);
  }
  bool showsReward() { return static_cast<bool>(View(stage.scene()).find("queding_btn")); }

 private:
  Ref<Window> m_page;
};

TEST_F(ActivityScreensTest, TheHubWaitsForTheListOfWhatIsRunning) {
  const View hub = show(make<ActivitySelectLayer>(9));
  tell(msgType_ActRed, "opt: 1 red_list: 4");
  EXPECT_FALSE(hub.find("tab_1"));
  tell(msgType_ActRed, "opt: 2 valid_list: [99, 20, 22, 4]");
  EXPECT_EQ(hub["lv_list"].as<ListView>().items(), 2);
  EXPECT_TRUE(hub["tab_4"]["highlight_lbl"]->visible()) << "the first, as the carnival is over";
  EXPECT_TRUE(hub["tab_21"]["image_red_point"]->visible());
}

TEST_F(ActivityScreensTest, TheButtonOfARowFollowsItsStatusAndItsEvent) {
  int topUps = 0;
  client.scripts.keep<ModulesManager>().add(MODULE_CC, [&](auto&) { ++topUps; });
  const std::string times = "start_second: 10 end_second: 20", rank = times + " award_second: 30";
  const struct {
    int type, id;
    std::string open;
    int now;
    // What the button is at status 0 while the event is open, and at status 1 once its times no
    // longer cover now. Rows whose times don't begin with start_second are told no times at all
    // for the second.
    const char *waiting, *claimableWhileClosed;
  } cases[] = {
      {ACTIVITY_TYPE_TOTAL_COST, msgType_Consume, times, 15, "grey", "claim"},
      {ACTIVITY_TYPE_PEOPLE_WELFACE, msgType_Welfare, "", 15, "grey", "claim"},
      {ACTIVITY_TYPE_RECHARGE, msgType_Recharge, times, 15, "top-up", "claim"},
      {ACTIVITY_TYPE_DAILY_RECHARGE, msgType_Daycharge, times, 15, "dead", "claim"},
      {ACTIVITY_TYPE_PEOPLE_RECHARGE, msgType_PeopleRecharge, times, 15, "top-up", "grey"},
      {ACTIVITY_TYPE_GIFT_RECHARGE, msgType_Giftcharge, times, 15, "top-up", "claim"},
      {ACTIVITY_TYPE_ARCHARGE_RANK, msgType_Rechagre_Rank, rank, 30, "top-up", "grey"},
      {ACTIVITY_TYPE_ARCHARGE_RANK, msgType_Rechagre_Rank, rank, 31, "grey", "grey"},
      {ACTIVITY_TYPE_CUSTOM_RANK, msgType_Consume_Rank, rank, 15, "grey", "grey"},
      {ACTIVITY_TYPE_FAST_LEVEL_UP, msgType_RoleLevelUp, "beg_time: 10 end_time: 20", 15, "grey",
       "claim"},
  };
  for (const auto& c : cases) {
    // What the first tier's button is, or does.
    const auto button = [&](int status, const std::string& when) -> std::string {
      const View page = show(tierListPage(c.type));
      std::string entry = c.id == msgType_RoleLevelUp ? "id: 1 " : "index: 1 ";
      // This family is told counts in place of a status: 0 gives 0 charged and 0 taken, 1 gives 1
      // and 0, 2 gives 2 and 2, as status / 2 * 2 drops the odd one.
      entry += c.id == msgType_Giftcharge
                   ? fill("charge_times: %d get_timies: %d", status, status / 2 * 2)
                   : fill("status: %d", status);
      tell(c.id, "opt: 1 " + when + " award_list { " + entry + " }", c.now);
      auto& list = (page.find("lv_list") ? page["lv_list"] : page["lv_content"]).as<ListView>();
      if (status == 2) {
        // One entry was told, so exactly one button has to be hidden. Every row is searched, which
        // keeps the check independent of where the claimed one is placed.
        int hidden = 0;
        for (int i = 0; i < list.items(); ++i)
          hidden += !View(*list.item(i))["button_get"]->visible();
        return hidden == 1 ? "hidden" : "shown";
      }
      const View get = View(*list.item(0))["button_get"];
      const int before = topUps;
      // Discards earlier requests, so that what is read after the tap was sent by the tap.
      newRequest();
      tap(get);
      if (newRequest().find("opt: 2") != std::string::npos) {
        tell(c.id, "opt: 2");
        // Takes out the reward window, two levels above its button; it would otherwise still be in
        // the scene for the next case.
        View(stage.scene())["queding_btn"]->parent()->parent()->removeFromParent();
        return "claim";
      }
      return topUps > before ? "top-up" : get->grey() ? "grey" : "dead";
    };
    const bool timed = c.open.starts_with("start");
    SCOPED_TRACE(c.type);
    EXPECT_EQ(button(0, c.open), c.waiting);
    EXPECT_EQ(button(1, c.open), "claim");
    EXPECT_EQ(button(2, c.open), "hidden");
    // An end_second of 0 puts now past the end, and the rank rows lose their award_second as well.
    // With it, a recharge rank still offers the top-up at 30, though end_second is 20, and turns
    // grey at 31.
    EXPECT_EQ(button(1, timed ? "start_second: 10 end_second: 0" : ""), c.claimableWhileClosed);
  }
}

TEST_F(ActivityScreensTest, ADayOutsideTheTableShowsItsNearestPageWithoutATopUp) {
  for (const auto& [day, shown, live] :
       {std::tuple{0, "第1天!", false}, {3, "第3天!", true}, {9, "第5天!", false}}) {
    const View page = show(dayPagesPage(ACTIVITY_TYPE_CONTAINU_RECHARGE));
    tell(msgType_Recharge_Continu, fill("opt: 1 day: %d", day));
    EXPECT_EQ(page["label_day"].text(), shown);
    EXPECT_EQ(page["button_buy"].as<Button>().enabled(), live) << day;
  }
}

TEST_F(ActivityScreensTest, ABoostCountsDownToZeroAndNamesWhatItKnows) {
  const View page = show(boostPage(ACTIVITY_TYPE_SWAP_DROP_RATIO));
  // 1509 has to read 150%, so the last digit is cut off and not rounded. Ids 99 and 98 leave no
  // name and no separator in the text.
  tell(msgType_increaseratio, "opt: 1 remain_second: 3 ratio: 1509 item_list: [99, 2, 98, 1]");
  EXPECT_EQ(page["Txt_Content_1"].text(), "掉落率提高至150%");
  EXPECT_EQ(page["Txt_Content_2"].text(), "精英关卡、主线关卡");
  auto& clocks = static_cast<HandClocks&>(*client.platform.clocks);
  clocks.advance(1);
  stage.seconds(0.1);
  EXPECT_EQ(page["Txt_CD_Time"].text(), "02秒");
  // Six seconds have now passed of three, and the text stops at 00 instead of going negative. The
  // clock and the stage are moved separately, so each advance() needs stage time after it.
  clocks.advance(5);
  stage.seconds(0.1);
  EXPECT_EQ(page["Txt_CD_Time"].text(), "00秒");
}

class ShareTest : public ActivityScreensTest {
 protected:
  // The kit is installed before the tap that uses it, and the last newRequest() discards what was
  // sent on the way. Each test thus starts with a share under way and no request pending.
  ShareTest() {
    client.platform.shareKit = std::make_unique<RecordingShareKit>();
    page = show(sharePage(ACTIVITY_TYPE_FRIEND_LINE));
    tell(msgType_ActivityShare, "opt: 1 status: 0");
    tap(page["button_buy"]);
    newRequest();
  }
  RecordingShareKit& kit() { return static_cast<RecordingShareKit&>(*client.platform.shareKit); }

  View page;
};

TEST_F(ShareTest, OnlyTheFirstShareThatCountsIsRewarded) {
  EXPECT_EQ(kit().panels, 1);
  kit().finish(22, false);
  kit().finish(1, true);
  EXPECT_EQ(newRequest(), "");
  kit().finish(23, true);
  EXPECT_THAT(newRequest(), HasSubstr("opt: 2"));
  kit().finish(22, true);
  EXPECT_FALSE(showsReward());
  tell(msgType_ActivityShare, "opt: 2 status: 5");
  EXPECT_TRUE(showsReward());
  EXPECT_TRUE(page["lable_buyed"]->visible());
  kit().finish(22, true);
  // Requests were last read before the two later shares, so the empty string covers both: the one
  // finished while the claim was unanswered and the one after it.
  EXPECT_EQ(newRequest(), "");
}

TEST_F(ShareTest, AShareThatEndsAfterTheTabIsClaimedQuietly) {
  leave();
  // The share outlives its page: the claim still goes out, but its answer opens no reward window.
  kit().finish(22, true);
  EXPECT_THAT(newRequest(), HasSubstr("opt: 2"));
  tell(msgType_ActivityShare, "opt: 2 status: 1");
  EXPECT_FALSE(showsReward());
}

TEST_F(ActivityScreensTest, EachTypeOfCarnivalTaskHasItsTextAndProgress) {
  const auto task = [](int type, int first = 103, int second = 9) {
    const Row::Cells cells{
        "1", "1", std::to_string(type), std::to_string(first), std::to_string(second), "3", "4"};
    return Row(std::make_shared<const Row::Cells>(cells));
  };
  const std::set<int> counted{2,  10, 11, 12, 13, 16, 18, 21, 22,
                              23, 25, 26, 29, 33, 34, 35, 36, 37};
  for (int type = 1; type <= 37; ++type) {
    SCOPED_TRACE(type);
    // For these types 103 reads as 1-3, hundreds before the dash and the rest after it, so 7
    // becomes 0-7. The local name hides the fixture's stage.
    const bool stage = type == 8 || type == 9;
    const std::string text = carnivalText(task(type));
    EXPECT_THAT(text, testing::Not(testing::ContainsRegex("%|txt_|color_")));
    if (type != 31 && type != 32) EXPECT_THAT(text, HasSubstr(stage ? "1-3" : "103"));
    EXPECT_EQ(carnivalProgress(task(type), 7), stage                    ? "0-7/1-3"
                                               : counted.contains(type) ? "7/103"
                                                                        : "");
  }
  EXPECT_EQ(carnivalText(task(2, 3, 8)), "3张卡牌的仙阶达到绿色");
  EXPECT_EQ(carnivalText(task(2, 3, 9)), "3张卡牌的仙阶达到蓝色");
  EXPECT_EQ(carnivalText(task(5, 2, 40)), "拥有2件40级、品质3、强化+4的装备");
  EXPECT_EQ(carnivalText(task(38)) + carnivalProgress(task(0), 1), "");
}

TEST_F(ActivityScreensTest, ADiscountReadsRightInBothEditions) {
  // Both labels cut the price ratio down: 427 / 450 is 94.8 percent, shown as 9.4 tenths and as
  // 100 - 94 = 6% off. 29 and 57 of 100 catch floating-point slips, as 0.29 * 100 falls just below
  // 29. A list price of 0 and a sale at full price give no label.
  const struct {
    int sale, list;
    const char *tenths, *percent;
  } cases[] = {{90, 150, "6折", "40%"},
               {427, 450, "9.4折", "6%"},
               {29, 100, "2.9折", "71%"},
               {57, 100, "5.7折", "43%"},
               {5, 0, "", ""},
               {100, 100, "", ""}};
  for (const auto& c : cases) {
    const DiscountGoods goods{.listPrice = c.list, .salePrice = c.sale};
    AppConfig::getInstance().gd_discount_type = 0;
    EXPECT_EQ(goods.discountLabel(), c.tenths);
    AppConfig::getInstance().gd_discount_type = 1;
    EXPECT_EQ(goods.discountLabel(), c.percent);
  }
}

TEST(BundleOrderTest, StaysBetweenOneBundleAndTheMostItems) {
  // The numbers fit a limit of 9999 items: 99 bundles of 100 are 9900, and one more would make
  // 10000, so the count stays and add() returns false. It also returns false on reaching the limit
  // exactly, as with 9999 single items.
  const struct {
    int size, from, to;
    bool belowLimit;
  } cases[] = {
      {100, 98, 99, true}, {100, 99, 99, false}, {1, 9998, 9999, false}, {1, 9999, 9999, false}};
  for (const auto& c : cases) {
    BundleOrder order{{.bundleSize = c.size}, c.from};
    EXPECT_EQ(order.add(), c.belowLimit);
    EXPECT_EQ(order.bundles, c.to);
  }
  BundleOrder one;
  one.subtract();
  EXPECT_EQ(one.bundles, 1);
}

}  // namespace
}  // namespace plorx
