/*
 * Shows the sale goods of one tab at a time and sells them in bundles. The goods come from the
 * table through DiscountGoods, while the times and the open state come from ActivityData, so a tab
 * can be filled before the server has answered. A tap on a cell leads through choose() to a
 * BundlePopup, which keeps the BundleOrder and hands it to buy(). Once bought, the popup closes
 * and the times are asked for again.
 */
#include "features/activity/DiscountShopLayer.h"

#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/nodes/Armature.h"
#include "features/activity/ActivityData.h"
#include "features/activity/ActivityViews.h"
#include "features/activity/DiscountGoods.h"
#include "msgdiscount.pb.h"
#include "player/Holdings.h"
#include "ui/Grid.h"
#include "ui/ScreenTools.h"
#include "ui/Tell.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/Outdated.h"
#include "widgets/Price.h"
#include "widgets/shop/BuyPopup.h"

namespace plorx {
namespace {

constexpr const char* kTabTexts[] = {"txt_qiang_hua", "txt_shop_he_cheng", "txt_hero", "txt_fabao"};

// What a cell and the popup both show.
ItemIcon& showItem(const View& parent, const DiscountGoods& goods) {
  // The name and the quality colour below are taken from the icon, so it has to be made first.
  ItemIcon& icon = parent["node_icon"].put(ItemIcon::create(goods.itemId, goods.bundleSize));
  parent["label_name"].setText(icon.getItemName()).setColor(qualityColor(icon.getItemQuality()));
  parent["image_icon"].setPicture(currencyPicture(goods.currency));
  return icon;
}

// Asks for how many bundles. The back key is left to the shop.
class BundlePopup : public Screen {
 public:
  BundlePopup(const DiscountGoods& goods, Callback<const BundleOrder&> buy)
      : Screen("1activity/zhekoubuy"), m_order{goods} {
    showItem(ui, goods);
    ui["label_buy_num"].setText(ownedAmount(goods.itemId));
    showItemEffect(ui["label_effect_1"], ui["label_effect_2"], goods.itemId);
    ui["button_back"].bindBTN("折扣商城返回按钮", [this] { close(); });
    // The popup stays open after the tap; the shop closes it when the purchase has succeeded.
    ui["button_buy"].bindBTN("折扣商城购买按钮", [this, buy = std::move(buy)] { buy(m_order); });
    const auto subtract = [this] {
      m_order.subtract();
      showOrder();
    };
    const auto add = [this] {
      // add() is also false when the new bundle just reaches the limit, so the note can appear
      // together with a higher count.
      if (!m_order.add()) tell("txt_discount_most");
      showOrder();
    };
    bindBtn(ui["button_minus"].as<Button>(), subtract, "折扣商城数量减少按钮");
    bindBtn(ui["button_plus"].as<Button>(), add, "折扣商城数量增加按钮");
    // The order starts with one bundle, and its count and price have to show before the first tap.
    showOrder();
  }

 private:
  void showOrder() const {
    ui["label_check_count"].setText(m_order.quantity());
    showPrice(ui["label_num"], m_order.goods.currency, m_order.price());
  }

  BundleOrder m_order;
};

}  // namespace

DiscountShopLayer::DiscountShopLayer() : Screen("1activity/DiscountShop") {
  const Ref<Armature> fairy = Armature::create("yingdao");
  fairy->play("animation", Armature::Loop::Forever);
  fairy->setScale(0.865f);
  ui["node_gril_place"]->addChild(fairy);

  // The place in kTabTexts decides the tab: the first text belongs to tab 1, which is type 1 in
  // the table. A new text needs a button of its own, as at() throws beyond the last one.
  for (size_t i = 0; i < std::size(kTabTexts); ++i) setChoiceText(m_tabs.at(i), txt(kTabTexts[i]));
  ActivityData::getInstance().saleShopRedPointFlag = false;
  bindChoice(m_tabs, "折扣商城", {this, [this](int tab) { showTab(tab); }});
  // bindChoice() does not mark a button, so the first tab is chosen here.
  showTab(1);
  askDaily([this] { askForTimes(); });

  CommonBarLayer::addTo(*this, [this] { close(); });
}

void DiscountShopLayer::askForTimes() {
  ActivityData::getInstance().sendDiscountShopReqC2S(
      ActivityData::QUERY, 0, 0, toShow([this] {
        const ActivityData& data = ActivityData::getInstance();
        const MsgAnsDiscount& sale = data.getDiscountShoMsg();
        showEventTime(ui, sale.start_second(), sale.end_second(), data.isDiscountShopOpen());
      }));
}

void DiscountShopLayer::showTab(int tab) {
  showChoice(m_tabs, tab);
  const std::vector<DiscountGoods> goods = DiscountGoods::ofTab(tab);
  fillGrid(ui["lv_content"], ui["node_cell"], 3, static_cast<int>(goods.size()),
           [&](const View& cell, int index) { showGoods(cell, goods[index]); });
  // The list is shared by the tabs and would otherwise keep the scroll position of the tab before.
  ui["lv_content"].as<ScrollView>().jumpToTop();
}

void DiscountShopLayer::showGoods(const View& cell, const DiscountGoods& goods) {
  showItem(cell, goods).setTouches(Widget::Touches::Through);
  const std::string discount = goods.discountLabel();
  cell["image_discount"].setVisible(!discount.empty())["label_discount"].setText(discount);
  showPrice(cell["label_sale_price"], goods.currency, goods.salePrice);
  const View price = cell["label_price"].setText(goods.listPrice), stroke = cell["image_stroke"];
  // The stroke is fitted to the label's width after the new text is set, plus 6; its height stays.
  stroke->setContentSize({price->contentSize().width + 6, stroke->contentSize().height});
  // The handler takes a copy of the goods, because the vector they come from ends with showTab().
  cell.bindTouch("折扣商城商品", [this, goods] { choose(goods); });
}

void DiscountShopLayer::choose(const DiscountGoods& goods) {
  // The state is checked at the tap, since the sale can end while the shop is open.
  if (!ActivityData::getInstance().isDiscountShopOpen()) {
    return tell("txt_shop_desc_9");
  }
  // One popup at a time: buy() closes whatever m_popup points to, so an older one would be left
  // behind.
  if (m_popup) m_popup->close();
  const auto asked = make<BundlePopup>(
      goods, Callback<const BundleOrder&>{this, [this](const BundleOrder& order) { buy(order); }});
  addChild(asked);
  m_popup = asked.get();
}

// Whether the player can pay is the server's to say. The goods have no stock, so their list stays.
void DiscountShopLayer::buy(const BundleOrder& order) {
  const auto bought = [this] {
    if (m_popup) m_popup->close();
    askForTimes();
  };
  ActivityData::getInstance().sendDiscountShopReqC2S(
      ActivityData::CLAIM, order.goods.id, order.bundles,
      onAnswer(bought, outdated([this] { askForTimes(); })));
}

}  // namespace plorx
