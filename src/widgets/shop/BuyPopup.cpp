/*
 * Shows one offer of a shop with its price and the player's own stock, and passes the tap on the
 * buy button to the shop. open() builds the popup and then announces its buy button by event; the
 * popup itself sends no request and does not close on buying.
 */
#include "widgets/shop/BuyPopup.h"

#include "engine/controls/Button.h"
#include "engine/scene/Director.h"
#include "player/Holdings.h"
#include "tables/columns/Items.h"
#include "tables/Rows.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/Price.h"

namespace plorx {

void showItemEffect(const View& first, const View& second, int itemId) {
  const Row item = itemRow(itemId);
  if (!isEquipment(item.whole(DAOJU_LeiBie))) {
    first.setText(item.text(DAOJU_XiaoGuoShuoMing));
    return;
  }
  const auto line = [](const EquipStat& stat) { return stat.name + " " + stat.value; };
  const std::vector<EquipStat> stats = equipStats(itemId);
  // Of three values the last and the first are shown and the middle one is left out. With a single
  // value both ends are the same, so the second line is not written.
  if (!stats.empty()) first.setText(line(stats.back()));
  if (stats.size() > 1) second.setText(line(stats.front()));
}

BuyPopup& BuyPopup::open(const Goods& goods, Buy buy) {
  BuyPopup& opened = popup<BuyPopup>(goods, std::move(buy));
  // Sent when the popup is complete. The pointer is to a button inside it and must not be kept
  // beyond the popup's life.
  dispatchEvent(kBuyPopupEvent, &opened.ui["Button_7_0"].as<Button>());
  return opened;
}

BuyPopup::BuyPopup(const Goods& goods, Buy buy) : Screen("1shop/buy") {
  ui->setPosition(kWorldSize.width / 2, kWorldSize.height / 2);
  const ItemIcon& icon = ui["Panel_14"].put(ItemIcon::create(goods.itemId, goods.count));
  ui["Text_18"].setText(icon.getItemName()).setColor(qualityColor(icon.getItemQuality()));
  ui["label_desc_1"].setText(txt("txt_shop_desc_2"));
  ui["Text_18_1_0"].setText(ownedAmount(goods.itemId));
  ui["label_desc_2"].setText(txt("txt_shop_price"));
  ui["Image_47"].setPicture(currencyPicture(goods.priceType));
  showPrice(ui["Text_18_1_0_0_0_0_0"], goods.priceType, goods.price);

  const Row item = itemRow(goods.itemId);
  showItemEffect(ui["Text_18_1_0_0"], ui["shuxing_1"], goods.itemId);
  // For anything but equipment the first line already holds the effect text, so a second text with
  // the same words is hidden. Equipment shows its values there, so nothing can repeat.
  const bool repeats = !isEquipment(item.whole(DAOJU_LeiBie)) &&
                       item.text(DAOJU_TuCao) == item.text(DAOJU_XiaoGuoShuoMing);
  ui["Text_18_1_0_0_0"].setText(item.text(DAOJU_TuCao)).setVisible(!repeats);

  ui["Button_7"].setText(txt("txt_shop_desc_3"));
  bindClose("Button_7", "仙灵店铺物品栏返回按钮");
  ui["Button_7_0"]
      .setText(txt("txt_ChangeLayer_gm"))
      .bindBTN("仙灵店铺物品栏购买按钮", [this, buy = std::move(buy)] { buy(*this); });
}

}  // namespace plorx
