#pragma once

#include <vector>

#include "widgets/Screen.h"

namespace plorx {

// Offers to sell, in one go, the sundries that are good for nothing else.
class SaleItemLayer : public Screen {
 public:
  // On the given scene, or the running one. Shows nothing when the bag holds none of them.
  static void createSaleItemLayer(Node* parent = nullptr);

  explicit SaleItemLayer(const std::vector<int>& items);

 private:
  void sell();

  std::vector<int> m_items;
};

}  // namespace plorx
