/*
 * Lets the player step a number up and down and hands the matching amount of items to the owner.
 * The constructor fills the layout for its mode and then starts the choice through setHeld(). From
 * there a tap on a step button redraws through showChoice(), while a change of the bag comes in
 * through follow(), which sets a new limit first. One step of the stepper is worth m_ratio items,
 * so limit, icons and confirmed amount all depend on that ratio.
 */
#include "widgets/popups/QuantityPopup.h"

#include "engine/controls/Button.h"
#include "player/Holdings.h"
#include "player/ItemData.h"
#include "player/ItemTypes.h"
#include "tables/columns/Items.h"
#include "tables/Rows.h"
#include "ui/ScreenTools.h"
#include "ui/Tell.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

// Two item types, `value` and `solid`, share one caption and one picture.
struct Worth {
  int value, solid;
  const char *caption, *picture;
};
constexpr Worth kWorths[] = {
    {ITEM_TYPE_WAKAN, ITEM_TYPE_WAKAN_SOLID, "txt_ling_li_jia_zhi", "ty_linglitubiao.png"},
    {ITEM_TYPE_VITALITY, ITEM_TYPE_VITALITY_SOLID, "txt_ti_li_jia_zhi", "ty_tilitubiao.png"},
    {ITEM_TYPE_ENERGY, ITEM_TYPE_ENERGY_SOLID, "txt_jing_li_jia_zhi", "ty_jinglitubiao75.png"},
};

ItemIcon* putIcon(const View& place, int itemId) {
  ItemIcon& icon = place.put(ItemIcon::create(itemId));
  icon.showTip(false);
  return &icon;
}

}  // namespace

QuantityPopup::QuantityPopup(Mode mode, int itemId, Callback<int> confirmed)
    : Screen("1bag/chushoushuliang"), m_mode(mode) {
  const Row item = itemRow(itemId);
  // The number shown per item: for use what it converts to, in the other modes its selling price.
  m_unitValue = item.whole(mode == USE ? DAOJU_ShuXingZhuanHuaZhi : DAOJU_ChuShouJiaGe);
  m_icon = putIcon(ui["node_item_place"], itemId);
  ui["label_name"].setText(item.text(DAOJU_MingZi));
  ui["label_sell_price"].setText(m_unitValue);
  ui["label_content_desc"].setText(item.text(DAOJU_XiaoGuoShuoMing)).setVisible(mode == GIFT_PACK);
  ui["image_desc"].setVisible(mode == SELL);
  ui["image_shiYong"].setVisible(mode == USE || mode == GIFT_PACK);
  ui["image_hecheng"].setVisible(mode == SYNTHESIS);
  ui["node_content"].setVisible(mode == USE || mode == SELL);
  ui["image_frame_3"].setVisible(mode != SYNTHESIS);
  ui["image_frame_6"].setVisible(mode == SYNTHESIS);
  if (mode == USE) showWorthOfUse(item.whole(DAOJU_LeiBie));
  if (mode == SYNTHESIS) {
    // In this mode the extra conversion column tells how many items make one product, and
    // DAOJU_ShuXingZhuanHuaZhi holds the product's item id, not a worth as it does for use.
    m_ratio = item.whole(DAOJU_FuJiaZhuanHuaZhi);
    m_input = putIcon(ui["node_item_place_1"], itemId);
    m_output = putIcon(ui["node_item_place_2"], item.whole(DAOJU_ShuXingZhuanHuaZhi));
  }

  const auto bindStep = [this](const char* button, const char* opname, void (Stepper::*step)()) {
    const auto take = [this, step] {
      (m_stepper.*step)();
      showChoice();
    };
    bindBtn(ui[button].as<Button>(), take, opname);  // however fast it is tapped
  };
  bindStep("button_add", "加", &Stepper::add);
  bindStep("button_sub", "减", &Stepper::subtract);
  bindStep("button_max", "最大", &Stepper::toLimit);
  for (const char* button : {"button_close", "button_cancle"}) {
    ui[button].bindBTN("关闭", [this] { close(); });
  }
  ui["button_sure"].bindBTN("确定", [this, confirmed = std::move(confirmed)] {
    // With a count of 0 the player is told why and the popup stays, which keeps the promise that
    // `confirmed` does not hear 0.
    if (m_stepper.count() == 0) {
      return tell(m_mode == SYNTHESIS ? "txt_cai_liao_bu_zu" : "txt_dao_ju_yi_yong_wan");
    }
    // Turns steps into items: 2 products at 3 items each are reported as 6.
    confirmed(m_stepper.count() * m_ratio);
  });
  // Has to follow the block for SYNTHESIS: it divides by m_ratio and writes into m_input and
  // m_output.
  setHeld(ownedAmount(itemId));
  // Another device of his may have spent some.
  on(kBagChangedEvent, [this, itemId] { follow(ownedAmount(itemId)); });
}

void QuantityPopup::setHeld(int held) {
  // A new stepper forgets the earlier choice; follow() then gives it its limit.
  m_stepper = Stepper();
  follow(held);
}

void QuantityPopup::follow(int held) {
  m_held = held;
  // Rounds down: 7 held at 3 for one allow 2 steps. A ratio of 0 from the table gives a limit of 0
  // and no division by zero.
  m_stepper.setLimit(m_ratio > 0 ? held / m_ratio : 0);
  ui["label_count"].setText(held);
  showChoice();
}

// An item type that is in neither column of kWorths leaves caption and icons as the layout has
// them.
void QuantityPopup::showWorthOfUse(int itemType) {
  for (const Worth& worth : kWorths) {
    if (itemType != worth.value && itemType != worth.solid) continue;
    ui["label_desc_1"].setText(txt(worth.caption));
    for (const View& icon : ui.all("image_icon_"))
      icon.setPicture(pathIn(kItemFolder, worth.picture));
  }
}

void QuantityPopup::showChoice() {
  const int count = m_stepper.count();
  ui["label_check_count"].setText(count);
  ui["button_add"].setVisible(m_stepper.canAdd());
  ui["button_sub"].setVisible(m_stepper.canSubtract());
  // Widened before the multiplication, as 50000 items at 50000 would no longer fit into 32 bits.
  ui["label_total_gold"].setText(int64_t{count} * m_unitValue);
  if (m_mode != SYNTHESIS) return;
  // With too few for one, the icons still tell what one would take.
  m_input->setCount(std::max(count, 1) * m_ratio);
  // At a ratio of 3, a choice of 2 shows 6 and 2, and a choice of 0 shows 3 and 1.
  m_output->setCount(std::max(count, 1));
}

}  // namespace plorx
