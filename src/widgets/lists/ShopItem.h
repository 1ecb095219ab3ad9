#pragma once

#include <functional>

#include "engine/base/Ref.h"

namespace plorx {

class Node;
class Panel;

// Custom event: the buy popup has opened; its data is the buy button (Button*). A tutorial may
// point at it.
inline constexpr const char* kBuyPopupEvent = "shop_buy_popup";

// Fills a cell of a shop's page with its goods and opens their buy popup on a tap. The shop holds
// it and sends its own request.
class ShopItem : public Counted {
 public:
  struct Goods {
    int itemId = 0;
    int priceType = 0;  // ITEM_TYPE_* of the currency
    int price = 0;      // of one purchase
    int count = 1;      // what it gives
    bool sold = false;
  };
  using Buy = std::function<void(ShopItem&)>;

  ShopItem(Panel& cell, const Goods& goods);
  // The popup, whose buttons answer to the shop, goes with it.
  ~ShopItem() override;
  static Ref<ShopItem> create(Panel& cell, const Goods& goods);

  // After the popup's buy button, when the popup has gone.
  void setSureSelector(Buy buy) { m_buy = std::move(buy); }
  const Goods& goods() const { return m_goods; }
  void goodsAlreadySold();
  // Opens the buy popup, in place of one that is open.
  void menuSelGoodsCallback();

  int tag = 0;  // the goods' number in the shop

 private:
  void showSold(bool sold);

  Ref<Panel> m_cell;
  Goods m_goods;
  Buy m_buy;
  Ref<Node> m_popup;
};

}  // namespace plorx
