/*
 * Checks shops from the single item up to the whole frame, along with selling, equipment details
 * and the card of another player. A ShopItem turns a cell into something to tap and opens a
 * BuyPopup, while a ShopFrame spreads goods over pages and asks for them anew when they may be out
 * of date. The tests fill the bag with hold or read, tap through the scene, and look at texts, at
 * the number of open popups or at the requests in the fake socket.
 */
#include <gmock/gmock.h>

#include "engine/controls/Button.h"
#include "engine/controls/Panel.h"
#include "msgequip.pb.h"
#include "player/EquipDataUnit.h"
#include "player/ItemTypes.h"
#include "PlayerStage.h"
#include "tables/ServerClock.h"
#include "widgets/lists/MyUIWidget.h"
#include "widgets/lists/PlayerInfoView.h"
#include "widgets/popups/SaleItemLayer.h"
#include "widgets/shop/ShopFrame.h"

namespace plorx {
namespace {

using testing::ElementsAre;
using testing::Pair;

constexpr int kPotion = 22002, kSword = 111103;

class ShopTest : public PlayerStage {
 protected:
  View newCell() { return View(*show(QKUI::getUI("1shop/goods"))); }
  int popups() {
    int found = 0;
    for (const auto& child : scene().children())
      found += dynamic_cast<BuyPopup*>(child.get()) != nullptr;
    return found;
  }
};

TEST_F(ShopTest, ATapOpensOnePopupAndItsButtonBuys) {
  Node& cell = newCell().node();
  const auto item = ShopItem::create(
      View(cell), {.itemId = kPotion, .priceType = ITEM_TYPE_GOLD_VALUE, .price = 60, .number = 7});
  int bought = 0;
  item->setSureSelector({nullptr, [&](ShopItem& item) { bought = item.goods().number; }});
  EXPECT_EQ(pictureOf(cell, "gold_img"), "ty_xianyutubiao75.png");
  // The bag is filled before the popup opens, which shows the 48 already held beside the goods.
  hold({{kPotion, 48}});
  // Three attempts, by call, by tap and by call again, may open only one popup.
  item->menuSelGoodsCallback();
  stage.tap(cell);
  item->menuSelGoodsCallback();
  EXPECT_EQ(popups(), 1);
  EXPECT_EQ(textOf(scene(), "Text_18_1_0"), "48");
  tap(scene(), "Button_7_0");
  EXPECT_EQ(popups(), 0);
  EXPECT_EQ(bought, 7);
  item->goodsAlreadySold();
  // After goodsAlreadySold the cell is still there, but a tap on it opens nothing.
  stage.tap(cell);
  stage.frames();
  EXPECT_EQ(popups(), 0);
}

TEST_F(ShopTest, AShopThatClosesTakesItsPopupAlong) {
  Ref<ShopItem> item = ShopItem::create(newCell(), {.itemId = kPotion});
  item->menuSelGoodsCallback();
  EXPECT_EQ(popups(), 1);
  // This drops the test's reference to the item; the popup must go with it, or its button would
  // act for goods that are gone.
  item = nullptr;
  stage.frames();
  EXPECT_EQ(popups(), 0);
}

TEST_F(ShopTest, TheArrowsFollowThePageWhichARedrawKeeps) {
  struct Shop : ShopFrame {
    Shop() : ShopFrame({"img_sd_xldp.png", "", "left", "right"}) {}
    void offer(size_t count) { showGoods(std::vector<Goods>(count, {.itemId = kPotion}), {}); }
    std::string arrows() const {
      return std::string(ui["left_btn"]->visible() ? "<" : "") +
             (ui["right_btn"]->visible() ? ">" : "");
    }
  };
  Shop& shop = popup<Shop>();
  // A page holds 6 goods, so 13 make three pages and the first has only a way to the right.
  shop.offer(13);
  EXPECT_EQ(shop.arrows(), ">");
  tap(shop, "right_btn");
  EXPECT_EQ(shop.arrows(), "<>");
  // With 8 goods two pages are left. The second stays open and is now the last, so only the left
  // arrow remains; 6 goods fit on one page, without arrows.
  shop.offer(8);
  EXPECT_EQ(shop.arrows(), "<");
  shop.offer(6);
  EXPECT_EQ(shop.arrows(), "");
}

TEST_F(ShopTest, GoodsThatMayHaveGoneAreAskedForAnewAndNotSold) {
  struct Shop : ShopFrame {
    Shop() : ShopFrame({"img_sd_xldp.png", "", "left", "right"}) {
      // Requests are only collected here. The test answers them later by running a stored
      // callback, in the order it likes.
      sell([this](const Reply& reply) { questions.push_back(reply); },
           [this] { showGoods({{.itemId = kPotion}}, {}); });
    }
    using ShopFrame::stock;
    std::vector<Reply> questions;
  };
  Shop& shop = popup<Shop>();
  ASSERT_EQ(shop.questions.size(), 1u);
  shop.questions[0].callback();
  EXPECT_TRUE(shop.stock().isCurrent());
  constexpr int kBusy = 9, kCoinsShort = 1360;
  const Refused refused = shop.stock().orAskAnew();
  for (const int code : {324, 401, 403, 406, 1102, kBusy, kCoinsShort}) refused(code);
  // One question came with the opening, and five of the seven codes ask once more each, which
  // makes 6.
  EXPECT_EQ(shop.questions.size(), 6u) << "the last two say nothing of the goods";

  const auto tapGoods = [&] {
    stage.seconds(0.5);
    tap(shop, "maincell1");
  };
  // The passing of midnight, from hour 23 to 24, makes the goods out of date and asks the seventh
  // question.
  stage.director.events().dispatch(kHourEvent, PassedHours{23, 24});
  EXPECT_EQ(shop.questions.size(), 7u);
  // Index 5 is the last question asked before midnight. Its answer comes late and must not make
  // the stock current, so a tap on the goods opens nothing until the newest question is answered.
  shop.questions[5].callback();
  EXPECT_FALSE(shop.stock().isCurrent()) << "this answer tells of yesterday's";
  tapGoods();
  EXPECT_EQ(popups(), 0);
  shop.questions.back().callback();
  tapGoods();
  EXPECT_EQ(popups(), 1);
}

TEST_F(ShopTest, EquipmentIsCountedByItsItem) {
  // The third piece has the sword's number as its key_id but another cfg_id. Counting by key would
  // find it too; the right count is 2.
  ItemData::getInstance().setAnsEquip(read<MsgAnsEquip>(R"(opt: 1 equip_list {
    equip_info { key_id: 1 cfg_id: 111103 equip_num: 1 }
    equip_info { key_id: 2 cfg_id: 111103 equip_num: 1 }
    equip_info { key_id: 111103 cfg_id: 111101 equip_num: 1 } })"));
  const auto item = ShopItem::create(newCell(), {.itemId = kSword});
  item->menuSelGoodsCallback();
  EXPECT_EQ(textOf(scene(), "Text_18_1_0"), "2");
}

TEST_F(ShopTest, SundriesAreSoldWithOneRequestEach) {
  auto& socket = static_cast<FakeSocket&>(*client.platform.socket);
  hold({{kPotion, 3}});
  // Potions are not sundries: with nothing else in the bag, no popup opens.
  SaleItemLayer::createSaleItemLayer();
  EXPECT_TRUE(scene().children().empty());
  hold({{22013, 2}, {22011, 5}});
  SaleItemLayer::createSaleItemLayer();
  // The reference keeps the node alive after it has closed, so that onStage can still be asked at
  // the end.
  const Ref<Node> popup = scene().children().back();
  tap(scene(), "Button_1_0");
  std::vector<std::pair<int, int>> sold;
  for (const auto& sent : socket.sent) {
    MsgReqKnapsack request;
    ASSERT_TRUE(request.ParseFromString(sent.body));
    EXPECT_EQ(request.opt(), ItemData::BAG_SELL);
    sold.emplace_back(request.item_id(), request.item_num());
  }
  // Each item is sold whole in one request, and the lower id goes first although the bag was given
  // the other way round.
  EXPECT_THAT(sold, ElementsAre(Pair(22011, 5), Pair(22013, 2)));
  EXPECT_FALSE(popup->onStage());
}

TEST_F(ShopTest, EquipmentShowsTheAttributesThatItHas) {
  const auto panel = show(QKUI::getUI("1bag/itemInfo"));
  const EquipDataUnit sword(read<MsgEquipUnit>(R"(cfg_id: 111103 strenth_level: 3
    equip_point_list {
      equip_point_unit { type: 3 mainpoint: 120 addpoint: 30 }
      equip_point_unit { type: 1 }
      equip_point_unit { type: 12 mainpoint: 5 } }
    rand_equip_point_list {
      equip_point_unit { type: 12 mainpoint: 250 value_color: 2 }
      equip_point_unit { type: 38 mainpoint: 15 } })"));
  // Filled twice on purpose: the second time must replace the first, or the icon and the rows
  // would be doubled.
  for (int i = 0; i < 2; ++i) MyUIWidget::createItemDetailNode1(*panel, sword);
  EXPECT_EQ(textOf(*panel, "label_item_name"), "玄铁剑 +3");
  EXPECT_EQ(textOf(*panel, "label_equip_type"), "武器");
  EXPECT_EQ(QKUI::need(*panel, "node_item_place").children().size(), 1u);
  const auto& rows = QKUI::need(*panel, "node_prop_container").children();
  // Five attributes lead to three rows: type 1 has no value, and the basic type 12 with 5 gets no
  // row either.
  ASSERT_EQ(rows.size(), 3u);
  EXPECT_EQ(textOf(*rows[0], "label_main") + textOf(*rows[0], "label_add"), "物攻  120 +30");
  // The value counts hundredths of a percent here, so 250 reads 2.5%, while type 38 below shows
  // its 15 as it is.
  EXPECT_EQ(textOf(*rows[1], "label_1"), "物攻加成  2.5%");
  EXPECT_EQ(QKUI::need(*rows[1], "label_1").color(), Color::rgb(0x9CE409));
  EXPECT_EQ(textOf(*rows[2], "label_1"), "吸血等级  15");
}

TEST_F(ShopTest, ANodesNameIsTakenUntilItIsExchanged) {
  const auto widget = make<MyUIWidget>();
  const auto first = show(make<Node>()), second = show(make<Node>());
  widget->insertNode2Map(first, "icon");
  // A second insert under the same name leaves the first node in place; only exchangeNodeInMap
  // replaces it, and takes the old node off its parent.
  widget->insertNode2Map(second, "icon");
  EXPECT_EQ(widget->getNodeByName("icon"), first.get());
  widget->exchangeNodeInMap(second, "icon");
  EXPECT_EQ(widget->getNodeByName("icon"), second.get());
  EXPECT_FALSE(first->parent());
  EXPECT_TRUE(second->parent());
  EXPECT_FALSE(widget->isNodeExist("frame"));
}

TEST_F(ShopTest, APlayersCardClosesWithATouchThatStillReachesTheListBelow) {
  // The name holds a comma and what looks like markup. It must appear letter by letter and not be
  // read as formatting.
  const std::string name = "a,b><color=FF0000,size=99,content=x>";
  const auto below = show(make<Button>());
  below->setContentSize({100, 50});
  int taps = 0;
  below->setClickHandler([&] { ++taps; });
  const auto view = PlayerInfoView::pop(
      {.headId = 3, .vip = 2, .nickName = name, .history_team = {{12, 8, 30}, {13, 9, 31}}},
      {200, 200});
  EXPECT_EQ(textOf(*view, "Text_Name"), name);
  EXPECT_EQ(textOf(*view, "Text_Title"), "未加入仙盟");
  // The button stands at {500, 300}, away from the card at {200, 200}. One tap does both: it
  // closes the card and clicks the button.
  stage.tap(*below);
  EXPECT_FALSE(view->parent());
  EXPECT_EQ(taps, 1);
}

}  // namespace
}  // namespace plorx
