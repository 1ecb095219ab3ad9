#pragma once

#include "widgets/popups/QuantityPopup.h"

namespace plorx {

// Turns a held item into its product, outside the bag. It stays open after a success, which it
// tells by `made` alone.
class ComplexLayer : public QuantityPopup {
 public:
  explicit ComplexLayer(int itemId, Callback<> made = {});

 private:
  void synthesise(int spent);

  int m_itemId;
  Callback<> m_made;
};

}  // namespace plorx
