#pragma once

#include "engine/scene/Node.h"
#include "player/Holdings.h"
#include "ui/View.h"

namespace plorx {

// An item that a step costs, with "held/needed" below it, red while it is short. It follows what
// the player holds by itself, and a tap opens the ways to obtain the item.
class CostSlot : public Node {
 public:
  // `held` is for an item whose count is kept elsewhere than ownedAmount() looks.
  explicit CostSlot(ItemCost cost, std::function<int()> held = {});
  static Ref<CostSlot> create(ItemCost cost) { return make<CostSlot>(cost); }

 private:
  void showHeld();

  ItemCost m_cost;
  std::function<int()> m_held;
  View m_amount;
  int m_shown = -1;
};

}  // namespace plorx
