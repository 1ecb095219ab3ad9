#pragma once

#include "widgets/shop/ShopFrame.h"

namespace plorx {

// The contest's shop.
class ReaveShopLayer : public ShopFrame {
 public:
  // In a scene of its own, which leads back to the contest.
  static void open();
  ReaveShopLayer();

 private:
  void showOffer();
  // The reply that tells of a success and shows the goods as they are then.
  Reply changed(const char* tip);
  void askToRefresh();
};

}  // namespace plorx
