#pragma once

#include "engine/scene/Node.h"
#include "player/Holdings.h"
#include "ui/View.h"

namespace plorx {

// An item that a step costs, with "held/needed" below it, red while it is short. It follows what
// the player holds by itself, and a tap opens the ways to obtain the item.
class CostSlot : public Node {
 public:
  explicit CostSlot(ItemCost cost);
  static Ref<CostSlot> create(ItemCost cost) { return make<CostSlot>(cost); }

 private:
  void showHeld();

  ItemCost m_cost;
  View m_amount;
  int m_shown = -1;
};

}  // namespace plorx
