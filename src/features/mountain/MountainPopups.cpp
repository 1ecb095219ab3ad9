/*
 * Fills two popups of the mountain mode from the server's data: the bonuses on sale and the drops
 * of a sweep. The bonus popup builds its panels once from the stored answer, and a purchase then
 * changes only the buy buttons. Rows passed between its methods count from 1, while the list of
 * bonuses counts from 0.
 */
#include "features/mountain/MountainPopups.h"

#include <algorithm>

#include "features/mountain/MountainData.h"
#include "msgmountain.pb.h"
#include "runtime/Values.h"
#include "tables/AttributeTexts.h"
#include "ui/Grid.h"
#include "ui/Tell.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/Outdated.h"
#include "widgets/Price.h"

namespace plorx {

MountainBonusLayer::MountainBonusLayer() : Screen("1mountain/goumai") {
  bindClose("Button_1", "点击关闭按钮");
  const auto& bonuses = MountainData::getInstance().getMsgAns().add_data();
  int row = 0;
  for (const View& panel : ui.all("sell_panel")) {
    // Panels beyond the end of the list are hidden and do not move row on.
    if (!panel.setVisible(row < bonuses.size())->visible()) continue;
    // The increment comes before the rest: the first panel reads index 0 and goes on as row 1, the
    // number that its picture, buy() and showBought() take.
    const MsgAddUnit& bonus = bonuses[row++];
    panel["image_icon"].setPicture(fill("img_pmxs_lihui_%d.png", row));
    panel["label_attribute"].setText(attributeName(bonus.add_type()));
    // The amount is in tenths of a percent: 125 gives 12.5.
    panel["label_value"].setText("+" + numberText(bonus.add_num() / 10.0) + "%");
    panel["image_currency"].setPicture(currencyPicture(bonus.cost_item().item_type()));
    showPrice(panel["label_price"], bonus.cost_item().item_type(), bonus.cost_item().item_num());
    panel["button_buy"].bindBTN("点击购买按钮", [this, row] { buy(row); });
    showBought(row, bonus.is_buy() != 0);
  }
}

void MountainBonusLayer::buy(int row) {
  MountainData& mountain = MountainData::getInstance();
  const auto& bonuses = mountain.getMsgAns().add_data();
  if (row <= bonuses.size() && bonuses[row - 1].is_buy() != 0) {
    return tell("txt_item_already_buy");
  }
  const auto bought = [this, row] {
    tell("txt_buy_success");
    showBought(row, true);
  };
  const auto follow = [this] {
    const auto& now = MountainData::getInstance().getMsgAns().add_data();
    // The new list may be shorter or longer than the row of panels, and the smaller count keeps
    // both lookups in range.
    const int shown = std::min(now.size(), static_cast<int>(ui.all("sell_panel").size()));
    for (int each = 1; each <= shown; ++each) showBought(each, now[each - 1].is_buy() != 0);
  };
  const auto askAgain = [this, follow] {
    MountainData::getInstance().mountainReqOpt(MountainData::GET_INFO, toShow(follow));
  };
  mountain.buyBonus(row, onAnswer(bought, outdated(askAgain)));
}

void MountainBonusLayer::showBought(int row, bool bought) {
  ui.at("sell_panel", row)["button_buy"]
      .setText(txt(bought ? "txt_pmxs_ygm" : "txt_ChangeLayer_gm"))
      .setEnabled(!bought);
}

MountainCleanDrop::MountainCleanDrop(const Awards& drops) : Screen("1mountain/mountainDropList") {
  constexpr int kColumns = 5;
  bindClose("button_close", "关闭界面");
  fillGrid(ui["lv_drop"], ui["node_cell"], kColumns, static_cast<int>(drops.size()),
           [&drops](const View& cell, int index) {
             const AwardItemStruct& drop = drops[static_cast<size_t>(index)];
             cell.put(ItemIcon::create(drop.item_id, drop.item_count));
           });
}

}  // namespace plorx
