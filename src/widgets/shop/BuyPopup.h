#pragma once

#include <vector>

#include "widgets/Screen.h"

namespace plorx {

// Custom event: the buy popup has opened; its data is the buy button (Button*). A tutorial may
// point at it.
inline constexpr const char* kBuyPopupEvent = "shop_buy_popup";

struct Goods {
  int itemId = 0;
  int priceType = 0;  // ITEM_TYPE_* of the currency
  int price = 0;      // of one purchase
  int count = 1;      // what it gives
  bool sold = false;
  int number = 0;  // by which its shop knows it

  // From a message's entry for what is sold, and the one for its price.
  template <class Item, class Price>
  static Goods of(const Item& item, const Price& price, bool sold, int number) {
    return {item.item_id(), price.item_type(), price.item_num(), item.item_num(), sold, number};
  }
  // From a message's list in the form that most shops have.
  template <class Units>
  static std::vector<Goods> listOf(const Units& units) {
    std::vector<Goods> goods;
    for (const auto& unit : units) {
      goods.push_back(
          of(unit.shop_item(), unit.consume_item(), unit.buy_num() != 0, unit.item_no()));
    }
    return goods;
  }
};

// What an item does, in two empty lines: of a piece with more values the last and the first one.
void showItemEffect(const View& first, const View& second, int itemId);

// What goods are, how many the player has, and their price. A shop with other words writes them
// through `ui`.
class BuyPopup : public Screen {
 public:
  // It is `buy` that closes the popup, at once or with the answer.
  using Buy = Callback<BuyPopup&>;

  static BuyPopup& open(const Goods& goods, Buy buy);
  BuyPopup(const Goods& goods, Buy buy);
};

}  // namespace plorx
