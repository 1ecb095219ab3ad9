/*
 * Reads the goods of a tab from the shop's table and works out their discount label and the limit
 * of an order.
 */
#include "features/activity/DiscountGoods.h"

#include "runtime/AppConfig.h"
#include "runtime/Texts.h"
#include "tables/columns/ActivitiesTwo.h"
#include "tables/GameData.h"

namespace plorx {

std::vector<DiscountGoods> DiscountGoods::ofTab(int tab) {
  const QKCSVFile& table = GameData::getInstance().getact_discoutshop_conf_CSVFile();
  std::vector<DiscountGoods> goods;
  // Keys run from 1 without gaps; the key becomes the id that an order names.
  for (int id = 1; id <= table.getRows(); ++id) {
    const Row row = table.getRowDataByKey(id);
    if (row.whole(DISCOUNT_SHOP_CONF_type) != tab) continue;
    goods.push_back({.id = id,
                     .itemId = row.whole(DISCOUNT_SHOP_CONF_item_id),
                     .bundleSize = row.whole(DISCOUNT_SHOP_CONF_item_num),
                     .currency = row.whole(DISCOUNT_SHOP_CONF_cost_item_id),
                     .listPrice = row.whole(DISCOUNT_SHOP_CONF_cost_item_num),
                     .salePrice = row.whole(DISCOUNT_SHOP_CONF_discount_item_num)});
  }
  return goods;
}

std::string DiscountGoods::discountLabel() const {
  if (listPrice <= salePrice || salePrice < 0) return "";
  // The check above leaves a list price over 0 to divide by. 150 of 200 gives 75: "25%" in one
  // edition, "7.5" before the text in the other; 80 gives "8" without a decimal.
  const int64_t paid = int64_t{salePrice} * 100 / listPrice;
  if (AppConfig::getInstance().gd_discount_type == 1) return std::to_string(100 - paid) + "%";
  const std::string decimal = paid % 10 == 0 ? "" : "." + std::to_string(paid % 10);
  return std::to_string(paid / 10) + decimal + txt("txt_shop_desc_8");
}

bool BundleOrder::add() {
  const int wanted = quantity() + goods.bundleSize;
  // With bundles of 100, 9900 items stay 9900, since 10000 is too many. With single items, 9998
  // still grows to 9999, yet the answer is false.
  bundles += wanted <= kMostItems;
  return wanted < kMostItems;
}

}  // namespace plorx
