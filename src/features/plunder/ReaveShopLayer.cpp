/*
 * Sells the contest's goods in a scene of its own. Shortly after construction the stock asks for
 * the shop; once it is there, showOffer() turns the held shop info into goods and the refresh
 * button is bound. Buying and refreshing both end in changed(), which draws the offer again from
 * the same held data. Leaving goes through the contest's module.
 */
#include "features/plunder/ReaveShopLayer.h"

#include "engine/controls/Button.h"
#include "features/plunder/ReaveScriptData.h"
#include "msgreave.pb.h"
#include "player/ItemTypes.h"
#include "tables/ModuleId.h"
#include "tables/SceneResources.h"
#include "ui/ModulesManager.h"
#include "ui/Scenes.h"
#include "ui/Tell.h"
#include "ui/WhyNot.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/Price.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

ReaveScriptData& plunder() { return ReaveScriptData::getInstance(); }

void leave() { openModule(MODULE_DBDH); }

}  // namespace

void ReaveShopLayer::open() {
  loadResourceForScene(ui_shop);
  const Ref<Scene> scene = make<Scene>();
  scene->addChild(make<ReaveShopLayer>());
  g_gotoScene(scene);
}

ReaveShopLayer::ReaveShopLayer()
    : ShopFrame({"img_sd_fbdp.png", txt("txt_reave_shop_resetTime"), "夺宝大会商店left按钮",
                 "夺宝大会商店right按钮"}) {
  const CommonBarLayer& bar = CommonBarLayer::addTo(*this, leave, Bar::Plunder);
  View(bar.getQuitButton()).bindBTN("夺宝大会商店返回按钮", leave);

  // The button is bound only here, because the question behind it needs the refresh counts and the
  // price that come with the shop.
  const auto loaded = [this] {
    showOffer();
    bindRefresh("夺宝大会商店刷新按钮", [this] { askToRefresh(); });
  };
  ui.after("load", 0.1, [this, loaded] {
    const auto ask = [](const Reply& reply) {
      plunder().reqReave(ReaveScriptData::GETSHOPINFO, reply);
    };
    // When it is refused, the goods that were seen last are still the offer of the day.
    stock().supply(ask, loaded, [this](int code) {
      if (!stock().isWithdrawn()) stock().showHeld();
      CCMessageBoxForErrno(code);
    });
    stock().load();
  });
}

void ReaveShopLayer::showOffer() {
  std::vector<Goods> goods;
  for (const MsgReaveShopUnit& unit : plunder().parts().shop_info().item_list()) {
    goods.push_back(
        Goods::of(unit.shop_item(), unit.cost_item(), unit.buy_num() != 0, unit.shop_id()));
  }
  // The number passed to buy() is the shop_id given to Goods::of() above, not the place in the
  // list.
  const auto buy = [this](ShopItem& item) {
    plunder().buy(item.goods().number, changed("txt_buy_prop_sucess"));
  };
  showGoods(goods, {this, buy});
}

// Relies on setAnsMsg() having taken the answer in before ok runs, since showOffer() reads only
// the held parts. The tip is kept as a bare pointer until then, so pass a string literal or
// something else that lives as long.
Reply ReaveShopLayer::changed(const char* tip) {
  const auto ok = [this, tip] {
    tell(tip);
    showOffer();
  };
  return onAnswer(ok, stock().orAskAnew());
}

// A used up limit is told before any price is shown. The request itself is sent only from the
// callback given to the question, and price, count and limit are those of the last shop answer.
void ReaveShopLayer::askToRefresh() {
  if (refuseFor(plunder().whyNot(ReaveScriptData::REFRESHSHOP))) return;
  const auto refresh = [this] {
    plunder().reqReave(ReaveScriptData::REFRESHSHOP, changed("txt_refresh_sucess_tip"));
  };
  const MsgReaveShop& shop = plunder().parts().shop_info();
  askToSpend(
      {txt("txt_ChangeLayer_hf"),
       shop.reset_token(),
       txt("txt_shop_desc_5"),
       {plainWords(txt("txt_shop_desc_6"))},
       PriceQuestion::Count{txt("txt_battle_desc_22"), shop.reset_times(), shop.reset_limit()},
       amountHeld(ITEM_TYPE_DUOBAOBI)},
      {this, refresh});
}

}  // namespace plorx
