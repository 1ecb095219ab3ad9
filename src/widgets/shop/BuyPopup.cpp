#include "widgets/shop/BuyPopup.h"

#include "engine/controls/Button.h"
#include "engine/scene/Director.h"
#include "player/Holdings.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

// The popup has two lines: of a piece with more values the last and the first one stay.
void showEffect(const View& ui, const Row& item) {
  const View first = ui["Text_18_1_0_0"];
  if (!isEquipment(item.whole(DAOJU_LeiBie))) {
    first.setText(item.text(DAOJU_XiaoGuoShuoMing));
    return;
  }
  const auto line = [](const EquipStat& stat) { return stat.name + " " + stat.value; };
  const std::vector<EquipStat> stats = equipStats(item.whole(DAOJU_Id));
  if (!stats.empty()) first.setText(line(stats.back()));
  if (stats.size() > 1) ui["shuxing_1"].setText(line(stats.front()));
}

}  // namespace

BuyPopup& BuyPopup::open(const Goods& goods, Buy buy) {
  BuyPopup& opened = popup<BuyPopup>(goods, std::move(buy));
  dispatchEvent(kBuyPopupEvent, &opened.ui["Button_7_0"].as<Button>());
  return opened;
}

BuyPopup::BuyPopup(const Goods& goods, Buy buy) : Screen("1shop/buy") {
  ui->setPosition(kWorldSize.width / 2, kWorldSize.height / 2);
  const ItemIcon& icon = ui["Panel_14"].put(ItemIcon::create(goods.itemId, goods.count));
  ui["Text_18"].setText(icon.getItemName()).setColor(qualityColor(icon.getItemQuality()));
  ui["label_desc_1"].setText(txt("txt_shop_desc_2"));
  ui["Text_18_1_0"].setText(ownedAmount(goods.itemId));
  ui["label_desc_2"].setText(txt("txt_xm_xiaohao"));
  ui["Image_47"].setPicture(currencyPicture(goods.priceType));
  ui["Text_18_1_0_0_0_0_0"].setText(goods.price);

  const Row item = GameData::getInstance().getDaoJuCSVFile().getRowDataByKey(goods.itemId);
  showEffect(ui, item);
  ui["Text_18_1_0_0_0"].setText(item.text(DAOJU_TuCao));

  ui["Button_7"].setText(txt("txt_shop_desc_3"));
  bindClose("Button_7", "仙灵店铺物品栏返回按钮");
  ui["Button_7_0"]
      .setText(txt("txt_ChangeLayer_gm"))
      .bindBTN("仙灵店铺物品栏购买按钮", [this, buy = std::move(buy)] { buy(*this); });
}

}  // namespace plorx
