#pragma once

#include "widgets/shop/BuyPopup.h"

namespace plorx {

// Fills a cell (layout "1shop/goods") with its goods and opens their buy popup on a tap. The shop
// holds it and sends its own request.
class ShopItem : public Counted {
 public:
  using Buy = Callback<ShopItem&>;

  ShopItem(const View& cell, const Goods& goods);
  // The popup, whose buttons answer to the shop, goes with it.
  ~ShopItem() override;
  static Ref<ShopItem> create(const View& cell, const Goods& goods) {
    return make<ShopItem>(cell, goods);
  }

  // After the popup's buy button, when the popup has gone.
  void setSureSelector(Buy buy) { m_buy = std::move(buy); }
  const Goods& goods() const { return m_goods; }
  void goodsAlreadySold();
  // The shop has other goods by now: nobody shall pay for what he does not see. The popup goes, and
  // a tap asks for the new ones.
  void withdraw(View::Call askForOthers);
  // Opens the buy popup, in place of one that is open.
  void menuSelGoodsCallback();

  const View cell;

 private:
  void showSold();

  Goods m_goods;
  Buy m_buy;
  Weak<BuyPopup> m_popup;
};

}  // namespace plorx
