#pragma once

#include <string>
#include <vector>

#include "devserver/Visit.h"
#include "msgcomm.pb.h"

namespace plorx::devserver {

class Dice;

// A mode's shop: goods for its own currency, each to be had once, and others with each day and each
// refresh.
struct Stall {
  struct Good {
    ItemCount item;
    int price;
  };

  std::string name;  // of what is kept
  int currency;
  int refreshPrice, refreshLimit;
  int lessCode, soldCode;
  std::vector<Good> (*draw)(Dice& dice);

  // Goods count from 1, in the list that this login was shown last.
  void buy(Visit& visit, int number) const;
  void refresh(Visit& visit) const;
  int refreshes(Visit& visit) const { return visit.today(name + ".refreshes"); }

  struct Offer {
    ItemUnits itemAndPrice;
    int number;
    bool sold;
  };
  std::vector<Offer> offers(Visit& visit) const;
  // The same into an answer's list in the form that most shops have.
  template <class Units>
  void list(Visit& visit, Units* units) const {
    for (const Offer& offer : offers(visit)) {
      auto& unit = *units->Add();
      *unit.mutable_shop_item() = offer.itemAndPrice[0];
      *unit.mutable_consume_item() = offer.itemAndPrice[1];
      unit.set_item_no(offer.number);
      unit.set_buy_num(offer.sold);
    }
  }
};

}  // namespace plorx::devserver
