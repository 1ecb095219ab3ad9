/*
 * Ties one cell of a shop to its goods and to the buy popup that a tap opens. The item keeps at
 * most one popup, by a weak reference, and closes it when it is destroyed, withdrawn or tapped
 * again.
 */
#include "widgets/shop/ShopItem.h"

#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/Price.h"

namespace plorx {

ShopItem::ShopItem(const View& place, const Goods& goods)
    : cell(place.node(), *this), m_goods(goods) {
  ItemIcon& icon = cell["goods_icon"].put(ItemIcon::create(goods.itemId, goods.count));
  // Lets a tap on the icon reach the cell, which opens the popup.
  icon.setTouches(Widget::Touches::Through);
  cell["daoJuMing_ldl"].setText(icon.getItemName()).setColor(qualityColor(icon.getItemQuality()));
  cell["xiaoHao_ldl"].setText(txt("txt_shop_price"));
  cell["gold_img"].setPicture(currencyPicture(goods.priceType));
  showPrice(cell["price_lbl"], goods.priceType, goods.price);
  cell.bindTouch("商店item点击", [this] { menuSelGoodsCallback(); });
  showSold();
}

ShopItem::~ShopItem() {
  if (m_popup) m_popup->close();
}

void ShopItem::showSold() {
  cell["mengban_ldl"].setVisible(m_goods.sold);
  cell["yiShou_img"].setVisible(m_goods.sold);
  cell.setTouchable(!m_goods.sold);
}

void ShopItem::goodsAlreadySold() {
  m_goods.sold = true;
  showSold();
}

void ShopItem::withdraw(View::Call askForOthers) {
  if (m_popup) m_popup->close();
  // A sold cell was made untouchable, so touch is switched on again for the new handler.
  cell.setTouchable(true).bindTouch("商店item点击", std::move(askForOthers));
}

void ShopItem::menuSelGoodsCallback() {
  if (m_popup) m_popup->close();
  if (m_goods.itemId <= 0) return;
  // The popup closes before the shop's callback runs, so the shop finds it gone.
  m_popup = &BuyPopup::open(m_goods, {this, [this](BuyPopup& popup) {
                                        popup.close();
                                        m_buy(*this);
                                      }});
}

}  // namespace plorx
