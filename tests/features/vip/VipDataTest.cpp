/*
 * Plays server answers, written as protobuf text, through the vip routes and checks what VipData
 * and the role make of them. The fixture adds the routes before each test body runs, since the
 * answers go through them, and reads the one VipData by reference. Within a test the answers build
 * on each other, so their order counts.
 */
#include "features/vip/VipData.h"

#include "features/vip/Vip.h"
#include "msgvip.pb.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "runtime/AppConfig.h"
#include "support/PlayerFixture.h"

namespace plorx {
namespace {

class VipTest : public PlayerTest {
 protected:
  VipTest() { addVipRoutes(QKMessage::sharedMessage()); }
  VipData& data = VipData::getInstance();
};

TEST_F(VipTest, AnswersBringWhatTheyCarryIntoTheRole) {
  const GameRole& role = GameRole::getRole();
  answer<MsgAnsVip>(msgType_Vip, R"(opt: 1 vip_info { vip_level: 3 gold_num: 50 month_card_day: 9
    vip_level_gift: [1, 2] charge_status_list: [1, 0, 2] week_gift_status: 2 })");
  EXPECT_EQ(role.vip, 3);
  EXPECT_EQ(role.m_month_card_left_day, 9);
  // The list names the levels whose gift is gone: at level 3 with [1, 2] only 3 is left, and 4 is
  // not reached yet.
  EXPECT_TRUE(data.hasLevelGift());
  EXPECT_TRUE(data.hasLevelGift(3));
  EXPECT_FALSE(data.hasLevelGift(2));
  EXPECT_FALSE(data.hasLevelGift(4));
  EXPECT_TRUE(data.isWeekGiftBought(2));

  answer<MsgAnsVip>(msgType_Vip, "opt: 4 vip_info { gold_num: 0 }");
  // This answer has no level, so 3 stays, but its gold_num of 0 is taken over: presence decides,
  // not the value.
  EXPECT_EQ(role.vip, 3);
  EXPECT_EQ(role.xianyu, 0);
  // Tiers count from 1, so tier 3 reads the third entry of [1, 0, 2], which is kept although this
  // answer has no list.
  EXPECT_EQ(data.timesBought(3), 2);
  EXPECT_EQ(data.timesBought(4), 2) << "a tier that the server does not know";
  EXPECT_FALSE(data.isWeekGiftBought(2)) << "only the last answer speaks of the weekly packs";

  answer<MsgAnsVip>(msgType_Vip, "opt: 2 vip_info { vip_level_gift: [1, 2, 3] }");
  EXPECT_FALSE(data.hasLevelGift());
}

// Its screen may have gone before the answer came.
TEST_F(VipTest, ATopUpIsToldToAllWhateverIsOpen) {
  int told = 0;
  const Owner page;
  Director::get().events().listen(kRechargeEvent, page, [&](const std::any&) { ++told; });
  answer<MsgAnsVip>(msgType_Vip, "opt: 1 vip_info { vip_level: 3 }");
  // The answer to opt 1 brings a level without telling the listener; opt 4, the top-up, does tell
  // it.
  EXPECT_EQ(told, 0);
  answer<MsgAnsVip>(msgType_Vip, "opt: 4 vip_info { vip_level: 4 }");
  EXPECT_EQ(told, 1);
}

// Who pays in another program may lose the connection, and the top-up's own answer with it.
TEST_F(VipTest, AHigherLevelIsAllowedMoreHoweverItIsLearned) {
  answer<MsgAnsVip>(msgType_Vip, "opt: 1 vip_info { vip_level: 3 }");
  EXPECT_THAT(newRequest(), testing::StartsWith("1016 ")) << "how many attempts he can buy now";
  answer<MsgAnsVip>(msgType_Vip, "opt: 4 vip_info { vip_level: 3 }");
  EXPECT_EQ(newRequest(), "");
}

// The argument 5 lands in gift_level or charge_id, depending on the operation, and GET_INFO leaves
// it out.
TEST_F(VipTest, ARequestNamesWhatItsOperationIsAbout) {
  GameRole::getRole().gid = 7;
  const struct {
    VipData::Opt opt;
    const char* sent;
  } cases[] = {{VipData::GET_INFO, "1018 gid: 7 opt: 1"},
               {VipData::GET_TREASURE_BOX, "1018 gid: 7 opt: 2 gift_level: 5"},
               {VipData::RECHARGE_XIAN_YU, "1018 gid: 7 opt: 4 charge_id: 5"},
               {VipData::BUY_WEEK_GIFT, "1018 gid: 7 opt: 8 gift_level: 5"}};
  for (const auto& c : cases) {
    data.reqVipOpt(c.opt, 5);
    EXPECT_EQ(lastRequest(), c.sent);
  }
}

TEST_F(VipTest, ATiersBonusFollowsItsPurchasesAndItsPriceTheEdition) {
  answer<MsgAnsVip>(msgType_Vip, "opt: 1 vip_info { charge_status_list: [0, 0, 1, 5] }");
  std::vector<int> gains;
  for (const VipData::Tier& tier : data.tiers()) gains.push_back(tier.gold + tier.bonus);
  EXPECT_EQ(gains, (std::vector{400, 120, 180, 300, 680, 980, 1980, 3880, 6480}));
  EXPECT_EQ(data.tiers()[0].price, "￥30");
  AppConfig::getInstance().gd_discount_type = 1;
  // No answer came in between: the price follows gd_discount_type when tiers() is called again.
  EXPECT_EQ(data.tiers()[0].price, "￥3000");
}

TEST_F(VipTest, TheProgressLeadsToTheNextLevel) {
  // At level 1 the next level starts at 500: 200 leaves 300 missing, and 700 leaves 0, not -200.
  // Level 15 is the top even with 10 charged.
  const struct {
    const char* info;
    int missing;
    bool top;
  } cases[] = {
      {"vip_level: 1 charge_num: 200", 300, false},
      {"vip_level: 1 charge_num: 700", 0, false},
      {"vip_level: 15 charge_num: 10", 0, true},
  };
  for (const auto& c : cases) {
    answer<MsgAnsVip>(msgType_Vip, std::string("opt: 1 vip_info { ") + c.info + " }");
    EXPECT_EQ(data.progress().missing(), c.missing) << c.info;
    EXPECT_EQ(data.progress().top(), c.top) << c.info;
  }
}

}  // namespace
}  // namespace plorx
