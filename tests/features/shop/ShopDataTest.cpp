/*
 * Checks the shops' data after answers that come in turn for different shops. One message type
 * serves the shops and the runes alike, and the operation decides where an answer goes. The limits
 * on refreshing and buying are then read from the merged state and the player's role.
 */
#include "features/shop/ShopData.h"

#include "features/shop/RuneData.h"
#include "features/shop/Shop.h"
#include "msgshop.pb.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "runtime/Texts.h"
#include "support/PlayerFixture.h"

namespace plorx {
namespace {

struct ShopDataTest : PlayerTest {
  ShopDataTest() { addShopRoutes(QKMessage::sharedMessage()); }
  void tell(const std::string& text) { answer<MsgAnsShop>(msgType_Shop, text); }

  ShopData& shops = ShopData::getInstance();
};

TEST_F(ShopDataTest, TheShopsAndTheRunesDoNotDisturbOneAnother) {
  tell(
      "opt: 1 fairy_info { refresh_cost: 20 refresh_limit: 2 get_list_time: 99 "
      "fairy_list { has_buy: 1 } fairy_list {} }");
  tell("opt: 8 vip_shop_info { refresh_cost: 50 shop_list { vip_level: 3 } }");
  tell("opt: 4 charm_info { charm_list { charm_item { item_id: 37001 } } }");
  // This later answer for the first shop replaces its two goods by one and sets the count. The
  // cost of 20, the limit of 2 and the time of 99 are not told again and stay.
  tell("opt: 2 fairy_info { refresh_count: 2 fairy_list {} }");
  const ShopData::Refresh fairy = shops.refreshOf(ShopData::FAIRY);
  EXPECT_EQ(fairy.cost, 20);
  EXPECT_EQ(fairy.count, 2);
  EXPECT_EQ(shops.getAnsMsg().fairy_info().fairy_list_size(), 1);
  EXPECT_EQ(shops.getAnsMsg().fairy_info().get_list_time(), 99);
  EXPECT_EQ(shops.refreshOf(ShopData::VIP).cost, 50);
  EXPECT_EQ(RuneData::getInstance().getDefaultRune(), 37001);
  // The count of 2 has reached the limit of 2.
  EXPECT_EQ(shops.whyNotRefresh(ShopData::FAIRY), txt("txt_limit_refresh_count"));
}

TEST_F(ShopDataTest, SomeGoodsNeedAVipLevel) {
  tell("opt: 8 vip_shop_info { shop_list { vip_level: 3 } }");
  GameRole::getRole().vip = 2;
  // Goods count from one. The level is compared at the time of asking, so raising it from 2 to 3
  // lifts the refusal without a new answer.
  EXPECT_EQ(shops.whyNotBuy(ShopData::VIP, 1), txt("txt_vip_level_not"));
  GameRole::getRole().vip = 3;
  EXPECT_EQ(shops.whyNotBuy(ShopData::VIP, 1), "");
}

}  // namespace
}  // namespace plorx
