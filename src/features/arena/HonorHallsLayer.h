#pragma once

#include "widgets/shop/ShopFrame.h"

namespace plorx {

// The arena's shop, for honour.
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
