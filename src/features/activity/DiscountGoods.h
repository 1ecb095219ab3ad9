#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace plorx {

// What the discount shop sells, in bundles.
struct DiscountGoods {
  int id = 0, itemId = 0, bundleSize = 1;
  int currency = 0, listPrice = 0, salePrice = 0;  // of one bundle

  // Of a tab, from 1.
  static std::vector<DiscountGoods> ofTab(int tab);
  // The tenths that are paid or, in the other edition, the percent that are saved. Empty when
  // nothing is saved.
  std::string discountLabel() const;
};

// How many bundles the player has chosen.
struct BundleOrder {
  static constexpr int kMostItems = 9999;

  DiscountGoods goods;
  int bundles = 1;

  int quantity() const { return bundles * goods.bundleSize; }
  int64_t price() const { return int64_t{bundles} * goods.salePrice; }
  // One more, if there is room for it. False when that reaches the limit or would pass it.
  bool add();
  void subtract() { bundles -= bundles > 1; }
};

}  // namespace plorx
