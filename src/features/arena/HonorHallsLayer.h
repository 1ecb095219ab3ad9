#pragma once

#include "widgets/shop/ShopFrame.h"

namespace plorx {

// The arena's shop. It shows the offer that came with the arena, and asks only when none is held.
class HonorHallsLayer : public ShopFrame {
 public:
  HonorHallsLayer();

 private:
  void showOffer();
  void buy(int item_no);
  void askToRefresh();
  void refresh();
};

}  // namespace plorx
