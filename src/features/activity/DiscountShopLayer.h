#pragma once

#include <vector>

#include "widgets/Screen.h"

namespace plorx {

struct BundleOrder;
struct DiscountGoods;

// The sale: goods from the table below their list price, while the server says that it runs.
class DiscountShopLayer : public Screen {
 public:
  DiscountShopLayer();

 private:
  void askForTimes();
  void showTab(int tab);
  void showGoods(const View& cell, const DiscountGoods& goods);
  void choose(const DiscountGoods& goods);
  void buy(const BundleOrder& order);

  const std::vector<View> m_tabs = ui["node_button"].all("button_");
  Weak<Window> m_popup;
};

}  // namespace plorx
