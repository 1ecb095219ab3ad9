#pragma once

#include "widgets/shop/ShopFrame.h"

namespace plorx {

// What the fairy shop and the pedlar share: the resource bar, and shelves for eight goods.
class ShopScreen : public ShopFrame {
 protected:
  ShopScreen(std::string_view titlePicture, std::string note);

  // The bar's way back, and the back key.
  virtual void leave() = 0;

  View m_back;
};

}  // namespace plorx
