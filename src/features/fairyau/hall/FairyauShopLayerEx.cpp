/*
 * Sells the guild shop's goods and lets the player pay for new ones. The frame loads the goods
 * through the request given to sell, and updateShopList draws them from the stored answer. Buying
 * and refreshing are checked first and then sent with the reply made by changed, which draws from
 * that answer again.
 */
#include "features/fairyau/hall/FairyauShopLayerEx.h"

#include <algorithm>

#include "features/fairyau/FairyauData.h"
#include "features/vip/VipData.h"
#include "msgfairyau.pb.h"
#include "player/ItemTypes.h"
#include "runtime/Bounded.h"
#include "ui/WhyNot.h"
#include "widgets/Price.h"
#include "widgets/Purchase.h"

namespace plorx {

FairyauShopLayerEx::FairyauShopLayerEx()
    : ShopFrame({"img_sd_xmsd.png", txt("txt_meiri5shichongzhi"), "上一页", "下一页"}) {
  ui["time_lbl"].setVisible(false);
  const View note = ui["refresh_lbl"];
  // The hidden time label leaves a gap, so the note moves right by its width.
  note->setPosition(note->position() + Vec2{ui["time_lbl"]->contentSize().width, 0});
  bindRefresh("刷新", [this] { askToRefresh(); });
  sell(
      [](const Reply& reply) {
        FairyauData::getInstance().reqFairyau(FairyauData::GET_SHOP_INFO, reply);
      },
      [this] { updateShopList(); });
  on(kVipLevelEvent, [this] { stock().load(); });  // a higher VIP can have new goods more often
}

void FairyauShopLayerEx::updateShopList() {
  showGoods(Goods::listOf(FairyauData::getInstance().getMsgAns().shop_list()),
            {this, [this](ShopItem& cell) { exchange(cell.goods().number); }});
}

Reply FairyauShopLayerEx::changed(std::string tip) {
  const auto ok = [this, tip = std::move(tip)] {
    updateShopList();
    TipsHelper::createPopTipsView(tip);
  };
  // On a failure nothing is drawn here; the reply is left to the stock.
  return onAnswer(ok, stock().orAskAnew());
}

void FairyauShopLayerEx::exchange(int number) {
  FairyauData& guilds = FairyauData::getInstance();
  const auto& goods = guilds.getMsgAns().shop_list();
  const auto good = std::ranges::find(goods, number, &MsgFairyauShop::item_no);
  // The cell hands over only a number, so the good is looked up in the present answer. One that is
  // no longer listed ends the touch without a request.
  if (good == goods.end()) return;
  if (refuseFor(guilds.whyNotBuy(*good))) return;
  guilds.buy(*good, changed(txt("txt_exchange_success")));
}

void FairyauShopLayerEx::askToRefresh() {
  FairyauData& guilds = FairyauData::getInstance();
  if (refuseFor(guilds.whyNotRefreshShop())) return;
  const MsgAnsFairyau& shop = guilds.getMsgAns();
  // The count is what is left of the whole: a count_num of 5 and a shop_num of 2 give 3 and 5.
  askToSpend({.before = txt("txt_is_cast"),
              .price = shop.shop_consume(),
              .currency = txt("txt_gongxianbi"),
              .after = {plainWords(txt("txt_chongzhisuoyoushangpin"))},
              .count = {{txt("txt_battle_desc_22"),
                         boundedDifference(shop.count_num(), shop.shop_num()), shop.count_num()}},
              .held = amountHeld(ITEM_TYPE_FAIRYAU_DEVOTE_VALUE)},
             {this, [this, &guilds] {
                guilds.reqFairyau(FairyauData::RENOVATE_SHOP,
                                  changed(txt("txt_refresh_sucess_tip")));
              }});
}

}  // namespace plorx
