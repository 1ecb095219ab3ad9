#pragma once

#include "widgets/shop/ShopFrame.h"

namespace plorx {

// Goods for the mountain's coins.
class MountainShopLayer : public ShopFrame {
 public:
  MountainShopLayer();

 private:
  void updateInfo();
  void offer(const Goods& goods);
  void askToRefresh();

  Weak<BuyPopup> m_popup;
};

}  // namespace plorx
