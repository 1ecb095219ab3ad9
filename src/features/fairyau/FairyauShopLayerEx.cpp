/*
 * Runs the guild's shop from the last answer that FairyauData holds: the list, a purchase and a
 * paid refresh of the goods all read that one message. The constructor asks for the shop, and the
 * answer draws it. Before a purchase or a refresh, FairyauData is asked for a reason against it; a
 * text stops the action and is shown to the player. Otherwise the request goes out with the reply
 * from changed(), which redraws the list and then shows its tip.
 */
#include "features/fairyau/FairyauShopLayerEx.h"

#include <algorithm>

#include "features/fairyau/FairyauData.h"
#include "msgfairyau.pb.h"
#include "widgets/Purchase.h"

namespace plorx {

FairyauShopLayerEx::FairyauShopLayerEx()
    : ShopFrame({"img_sd_xmsd.png", txt("txt_meiri5shichongzhi"), "上一页", "下一页"}) {
  ui["time_lbl"].setVisible(false);
  const View note = ui["refresh_lbl"];
  // The hidden time label leaves a gap, so the note is shifted by that label's width.
  note->setPosition(note->position() + Vec2{ui["time_lbl"]->contentSize().width, 0});
  bindRefresh("刷新", [this] { askToRefresh(); });
  FairyauData::getInstance().reqFairyau(FairyauData::GET_SHOP_INFO,
                                        onAnswer([this] { updateShopList(); }));
}

void FairyauShopLayerEx::updateShopList() {
  std::vector<Goods> goods;
  for (const MsgFairyauShop& good : FairyauData::getInstance().getMsgAns().shop_list()) {
    goods.push_back(
        Goods::of(good.shop_item(), good.consume_item(), good.buy_num() != 0, good.item_no()));
  }
  // A cell hands back only the item number, and exchange() looks up the good anew, so nothing
  // points into an answer that may have been replaced.
  showGoods(goods, {this, [this](ShopItem& cell) { exchange(cell.goods().number); }});
}

Reply FairyauShopLayerEx::changed(std::string tip) {
  return onAnswer([this, tip = std::move(tip)] {
    updateShopList();
    TipsHelper::createPopTipsView(tip);
  });
}

void FairyauShopLayerEx::exchange(int number) {
  FairyauData& guilds = FairyauData::getInstance();
  const auto& goods = guilds.getMsgAns().shop_list();
  const auto good = std::ranges::find(goods, number, &MsgFairyauShop::item_no);
  // A number that the present list no longer holds ends the purchase without a message.
  if (good == goods.end()) return;
  const std::string why = guilds.whyNotBuy(*good);
  if (!why.empty()) return TipsHelper::createPopTipsView(why);
  guilds.buy(*good, changed(txt("txt_exchange_success")));
}

void FairyauShopLayerEx::askToRefresh() {
  FairyauData& guilds = FairyauData::getInstance();
  const std::string why = guilds.whyNotRefreshShop();
  if (!why.empty()) return TipsHelper::createPopTipsView(why);
  const MsgAnsFairyau& shop = guilds.getMsgAns();
  // The count is what remains out of the total: with count_num 5 and shop_num 2 it is given as 3
  // and 5.
  askToSpend({.before = txt("txt_is_cast"),
              .price = shop.shop_consume(),
              .currency = txt("txt_gongxianbi"),
              .after = {plainWords(txt("txt_chongzhisuoyoushangpin"))},
              .count = {{txt("txt_battle_desc_22"), shop.count_num() - shop.shop_num(),
                         shop.count_num()}}},
             {this, [this, &guilds] {
                guilds.reqFairyau(FairyauData::RENOVATE_SHOP,
                                  changed(txt("txt_refresh_sucess_tip")));
              }});
}

}  // namespace plorx
