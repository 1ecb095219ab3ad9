/*
 * Fills one shop cell from a goods record and runs the buy popup that a tap on the cell opens. The
 * constructor hides the layout's icon placeholder, puts an item icon in its place, writes name and
 * price, and binds the tap. A tap builds a fresh popup from the stored goods, so price and held
 * amount are read anew. The popup's buy button takes the popup away and hands the item to the
 * callback; the sale itself is reported back through goodsAlreadySold().
 */
#include "widgets/lists/ShopItem.h"

#include <algorithm>

#include "engine/controls/Button.h"
#include "engine/controls/Image.h"
#include "engine/controls/Text.h"
#include "engine/scene/Director.h"
#include "player/EquipDataUnit.h"
#include "runtime/Texts.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "ui/QKUI.h"
#include "ui/WindowsManager.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

constexpr int kSoldZ = 100;  // over the item's icon

// A stacked item has an entry in the bag that carries its count. Without such an entry the
// equipment list is counted piece by piece, so three pieces with this id give 3 and an unknown id
// gives 0.
int owned(int itemId) {
  const ItemData& bag = ItemData::getInstance();
  if (const ItemDataUnit* item = bag.getItemByItemId(itemId)) return item->item_num;
  return static_cast<int>(std::ranges::count_if(
      bag.getEquipArr(), [&](const auto& piece) { return piece->item_id == itemId; }));
}

void showName(Text& label, const ItemIcon& icon) {
  label.setText(icon.getItemName());
  label.setColor(qualityColor(icon.getItemQuality()));
}

// The popup has two lines: of a piece with more values the last and the first one stay.
void showEffect(Node& popup, const Row& item) {
  auto& first = QKUI::need<Text>(popup, "Text_18_1_0_0");
  if (!isEquipment(item.whole(DAOJU_LeiBie))) {
    return first.setText(item.text(DAOJU_XiaoGuoShuoMing));
  }
  const auto line = [](const EquipStat& stat) { return stat.name + " " + stat.value; };
  const std::vector<EquipStat> stats = equipStats(item.whole(DAOJU_Id));
  // With the values A, B, C the first line shows C and the second A. With a single value only this
  // line is written, and with none both keep the layout's text.
  if (!stats.empty()) first.setText(line(stats.back()));
  if (stats.size() > 1) QKUI::need<Text>(popup, "shuxing_1").setText(line(stats.front()));
}

}  // namespace

Ref<ShopItem> ShopItem::create(Panel& cell, const Goods& goods) {
  return make<ShopItem>(cell, goods);
}

ShopItem::ShopItem(Panel& cell, const Goods& goods) : m_cell(&cell), m_goods(goods) {
  Node& place = QKUI::need(cell, "goods_icon");
  // The placeholder only lends its centre and its z order to the real icon.
  place.setVisible(false);
  const Ref<ItemIcon> icon = ItemIcon::create(goods.itemId, goods.count);
  // The icon covers part of the cell, and taps on it have to reach the cell's own handler.
  icon->setTouches(Widget::Touches::Through);
  icon->setPosition(place.getBoundingBox().center());
  cell.addChild(icon, place.localZ());

  showName(QKUI::need<Text>(cell, "daoJuMing_ldl"), *icon);
  QKUI::need<Text>(cell, "xiaoHao_ldl").setText(txt("txt_xm_xiaohao"));
  QKUI::need<Image>(cell, "gold_img").showPicture(currencyPicture(goods.priceType));
  QKUI::need<Text>(cell, "price_lbl").setText(std::to_string(goods.price));
  showSold(goods.sold);
  QKUI::bindLayoutTouch(cell, *this, "商店item点击").cb_click = [this](Panel&) {
    menuSelGoodsCallback();
  };
}

ShopItem::~ShopItem() {
  if (m_popup) m_popup->removeFromParent();
}

void ShopItem::showSold(bool sold) {
  // The two parts get 100 and 101, so the second is drawn over the first and both over the icon.
  int z = kSoldZ;
  for (const char* part : {"mengban_ldl", "yiShou_img"}) {
    Node& node = QKUI::need(*m_cell, part);
    node.setVisible(sold);
    node.setLocalZ(z++);
  }
  m_cell->setEnabled(!sold);
}

void ShopItem::goodsAlreadySold() {
  m_goods.sold = true;
  showSold(true);
}

void ShopItem::menuSelGoodsCallback() {
  // The old popup goes even when nothing new opens: for an id of zero or less the method ends with
  // m_popup null.
  if (m_popup) m_popup->removeFromParent();
  m_popup = nullptr;
  if (m_goods.itemId <= 0) return;

  m_popup = QKUI::getUI("1shop/buy");
  m_popup->setPosition(kWorldSize.width / 2, kWorldSize.height / 2);
  const auto label = [this](std::string_view name) -> Text& {
    return QKUI::need<Text>(*m_popup, name);
  };
  label("label_desc_1").setText(txt("txt_shop_desc_2"));
  label("label_desc_2").setText(txt("txt_xm_xiaohao"));
  label("Text_18_1_0").setText(std::to_string(owned(m_goods.itemId)));
  label("Text_18_1_0_0_0_0_0").setText(std::to_string(m_goods.price));
  QKUI::need<Image>(*m_popup, "Image_47").showPicture(currencyPicture(m_goods.priceType));

  const Ref<ItemIcon> icon = ItemIcon::create(m_goods.itemId, m_goods.count);
  Node& holder = QKUI::need(*m_popup, "Panel_14");
  icon->setPosition(holder.contentSize().width / 2, holder.contentSize().height / 2);
  holder.addChild(icon);
  showName(label("Text_18"), *icon);
  const Row item = GameData::getInstance().getDaoJuCSVFile().getRowDataByKey(m_goods.itemId);
  showEffect(*m_popup, item);
  label("Text_18_1_0_0_0").setText(item.text(DAOJU_TuCao));

  auto& close = QKUI::need<Button>(*m_popup, "Button_7");
  QKUI::need<Text>(close, "Text_26").setText(txt("txt_shop_desc_3"));
  QKUI::bindBTN(close, *this, "仙灵店铺物品栏返回按钮").cb_click = [this](Button&) {
    // The popup only leaves its parent here. m_popup goes on holding it until the next tap on the
    // cell or the destructor, so the button outlives its own handler.
    m_popup->removeFromParent();
  };
  auto& buy = QKUI::need<Button>(*m_popup, "Button_7_0");
  QKUI::need<Text>(buy, "Text_26").setText(txt("txt_ChangeLayer_gm"));
  QKUI::bindBTN(buy, *this, "仙灵店铺物品栏购买按钮").cb_click = [this](Button&) {
    m_popup->removeFromParent();
    // The copy stays alive even if the call sets another callback by setSureSelector(). With none
    // set, the button just closes the popup.
    if (const Buy call = m_buy) call(*this);
  };

  WindowsManager::popup(m_popup);
  // Sent after the popup has been handed to WindowsManager, so that a listener gets a button whose
  // texts and handler are already set.
  Director::get().events().dispatch(kBuyPopupEvent, &buy);
}

}  // namespace plorx
