#pragma once

#include "widgets/shop/ShopFrame.h"

namespace plorx {

// Where a member spends his contribution. It stands below the scene's resource bar, whose arrow
// closes it.
class FairyauShopLayerEx : public ShopFrame {
 public:
  FairyauShopLayerEx();

 private:
  void updateShopList();
  // Draws the goods anew and tells the success.
  Reply changed(std::string tip);
  void exchange(int number);
  void askToRefresh();
};

}  // namespace plorx
