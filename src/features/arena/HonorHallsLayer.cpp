/*
 * Shows the arena's honour offer in the shop frame, sells from it and renews it for a price. The
 * goods and the refresh price both come from the arena's data, which the requests made here bring
 * up to date. A purchase or a refresh therefore draws the goods again once it is answered.
 */
#include "features/arena/HonorHallsLayer.h"

#include "features/arena/ArenaData.h"
#include "msgarena.pb.h"
#include "player/ItemTypes.h"
#include "runtime/ErrorCodes.h"
#include "tables/SceneResources.h"
#include "ui/Tell.h"
#include "ui/WhyNot.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/Price.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

// Looked up at each call and not kept, so that a redraw after an answer works from what ArenaData
// holds by then.
const MsgHonorShop& offer() { return ArenaData::getInstance().getMsgAns().honor_shop(); }

}  // namespace

HonorHallsLayer::HonorHallsLayer()
    : ShopFrame(
          {"img_sd_sdmd.png", txt("txt_shop_desc_4"), "擂鼓山商店上一页", "擂鼓山商店下一页"}) {
  loadResourceForScene(ui_honorHall);
  CommonBarLayer::addTo(*this, [this] { close(); }, Bar::Arena);
  bindRefresh("擂鼓山刷新按钮", [this] { askToRefresh(); });
  sell([](const Reply& reply) { ArenaData::getInstance().reqArena(ArenaData::GET_INFO, reply); },
       [this] { showOffer(); });
}

void HonorHallsLayer::showOffer() {
  showGoods(Goods::listOf(offer().item_list()),
            {this, [this](ShopItem& item) { buy(item.goods().number); }});
}

void HonorHallsLayer::buy(int item_no) {
  const auto bought = [this] {
    showOffer();
    tell("txt_ChangeLayer_gmcg");
  };
  ArenaData::getInstance().buyHonour(item_no, onAnswer(bought, stock().orAskAnew()));
}

void HonorHallsLayer::askToRefresh() {
  askToSpend({txt("txt_ChangeLayer_hf"),
              offer().reset_honor(),
              txt("txt_rongyubi"),
              {plainWords(txt("txt_shop_desc_6"))},
              PriceQuestion::Count{txt("txt_battle_desc_22"), offer().reset_count(),
                                   offer().reset_limit()},
              amountHeld(ITEM_TYPE_HONOR)},
             {this, [this] { refresh(); }});
}

void HonorHallsLayer::refresh() {
  ArenaData& arena = ArenaData::getInstance();
  // Judged once the player has agreed, not when the question opens, so the state of that moment
  // decides.
  if (refuseFor(arena.whyNot(ArenaData::RESET_HONER_SHOP))) return;
  const auto refreshed = [this] {
    tell("txt_refresh_sucess_tip");
    showOffer();
  };
  arena.reqArena(ArenaData::RESET_HONER_SHOP, onAnswer(refreshed));
}

}  // namespace plorx
