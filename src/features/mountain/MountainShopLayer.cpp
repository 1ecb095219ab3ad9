/*
 * Runs the mountain's shop on the common shop frame. The request handed to sell() asks for the
 * shop's info, and updateInfo() turns the answer into goods; a tap on a ware opens the buying
 * popup. After a purchase or a refresh the stock is loaded anew rather than patched in place. The
 * open popup is tracked through a weak pointer.
 */
#include "features/mountain/MountainShopLayer.h"

#include "features/mountain/MountainData.h"
#include "msgmountain.pb.h"
#include "player/ItemTypes.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"
#include "ui/WhyNot.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/Price.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

MountainData& mountain() { return MountainData::getInstance(); }

}  // namespace

MountainShopLayer::MountainShopLayer()
    : ShopFrame({"img_sd_xssd.png", txt("txt_shop_desc_1"), "商店上一页", "商店下一页"}) {
  usePage(ui.addLayout("1shop/shelves"));
  CommonBarLayer::addTo(*this, [] { openModule(MODULE_PMXS); }, Bar::Mountain);
  bindRefresh("刷新", [this] { askToRefresh(); });
  sell([](const Reply& reply) { mountain().mountainReqOpt(MountainData::GET_SHOP_INFO, reply); },
       [this] { updateInfo(); });
  onNewDay([this] {
    if (m_popup) m_popup->close();
  });
}

void MountainShopLayer::updateInfo() {
  const MsgMountainInfo& info = mountain().getMsgAns().mountain_info();
  const auto &wares = info.shop_list().item_info(), &prices = info.cost_item_list().item_info();
  std::vector<Goods> goods;
  // Wares and prices are matched by index, so an entry without a partner is left out: 6 wares with
  // 5 prices give 5 goods.
  for (int i = 0; i < std::min(wares.size(), prices.size()); ++i) {
    goods.push_back(Goods::of(wares[i], prices[i], wares[i].equip_key() > 0, i));
    // The price is counted in the mountain's coins, whatever type Goods::of() has set.
    goods.back().priceType = ITEM_TYPE_PIAOMIAOBI;
  }
  // An open popup holds a position from the former list, which may now be another ware's, so it
  // goes before the new goods are shown.
  if (m_popup) m_popup->close();
  showGoods(goods, {});
  // Unlike the other shops', what is sold can still be looked at, and the popup waits for the
  // answer.
  for (const Ref<ShopItem>& item : stock().items()) {
    // The handler keeps its own copy of the goods, whatever becomes of the item later.
    item->cell.setTouchable(true).bindTouch("商店item点击",
                                            [this, one = item->goods()] { offer(one); });
  }
}

void MountainShopLayer::offer(const Goods& goods) {
  const auto buy = [this, position = goods.number](BuyPopup&) {
    const auto bought = [this] {
      tell("txt_buy_success");
      // The answer may come after the popup has gone, so the weak pointer is tested.
      if (m_popup) m_popup->close();
      stock().load();
    };
    mountain().buyGoods(position, onAnswer(bought, stock().orAskAnew()));
  };
  m_popup = &BuyPopup::open(goods, {this, buy});
  const View words = m_popup->ui;
  words["label_desc_2"].setText(txt("txt_xiaohao_kongge"));
  words["Button_7"].setText(txt("txt_back"));
  words["Button_7_0"].setText(txt("txt_buy"));
}

void MountainShopLayer::askToRefresh() {
  if (refuseFor(mountain().whyNotRefreshShop())) return;
  const auto refresh = [this] {
    mountain().mountainReqOpt(MountainData::REFRESH_SHOP, onAnswer([this] {
                                tell("txt_refresh_sucess_tip");
                                stock().load();
                              }));
  };
  const MsgAnsMountain& shop = mountain().getMsgAns();
  askToSpend({.before = txt("txt_activity_desc_41"),
              .price = shop.refresh_gold(),
              .currency = txt("txt_piaomiao_bi"),
              .after = {plainWords(txt("txt_shop_desc_6"))},
              .count = {{txt("txt_battle_desc_22"), shop.reset_count(), shop.reset_limit()}},
              .held = amountHeld(ITEM_TYPE_PIAOMIAOBI)},
             {this, refresh});
}

}  // namespace plorx
