/*
 * Fills one tile of a grid: picture and name first, then the numbers of the choice, and last the
 * touches that change it.
 */
#include "features/forge/PickTile.h"

#include "engine/controls/Button.h"
#include "features/forge/EquipAttributes.h"
#include "tables/columns/Items.h"
#include "tables/Row.h"
#include "tables/Rows.h"
#include "ui/ScreenTools.h"
#include "widgets/icons/FrameIcons.h"

namespace plorx {

void PickTile::show(const ItemFacts& item) const {
  setItemData(ui["frame_img"].node(), item);
  ui["itemName_lbl"].setText(itemRow(item.item_id).text(DAOJU_MingZi));
}

// Name and numbers are never visible together: 0 of 7 shows the name, 2 of 7 shows "2/7" with the
// minus and the mark of selection.
void PickTile::showChosen(int chosen, int held, bool always) const {
  const bool counted = always || chosen > 0;
  ui["resolveNumber_lbl"]
      .setText(fill("%d/%d", chosen, held))
      .setColor(Color::rgb(chosen > 0 ? 0x8FD6A0 : 0xF1E6CF))
      .setVisible(counted);
  ui["itemName_lbl"].setVisible(!counted);
  ui["minus_btn"].setVisible(chosen > 0);
  ui["image_select"].setVisible(chosen > 0);
}

void PickTile::bind(HoldToRepeat hold, HoldToRepeat::Step add, View::Call remove,
                    std::string opname) const {
  // The tile's whole area adds, held or tapped; only the minus takes away.
  hold.bind(ui["Pnl_Root"], std::move(add), std::move(opname));
  bindBtn(ui["minus_btn"].as<Button>(), std::move(remove), "ResloveLayer minus_btn");
}

}  // namespace plorx
