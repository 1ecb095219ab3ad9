#pragma once

#include "ui/Stepper.h"
#include "widgets/Screen.h"

namespace plorx {

class ItemIcon;

// Asks how many of a bag item are to be used, sold or opened, or how many of its product are to be
// made. It stays until it is cancelled, or its owner closes it.
class QuantityPopup : public Screen {
 public:
  enum Mode { USE = 1, SELL, GIFT_PACK, SYNTHESIS };

  // `confirmed` hears how many of the item are to be spent; never 0.
  QuantityPopup(Mode mode, int itemId, Callback<int> confirmed);

 protected:
  int held() const { return m_held; }
  // The choice begins anew.
  void setHeld(int held);

  ItemIcon* m_icon = nullptr;

 private:
  // The choice stays, as far as there is enough.
  void follow(int held);
  void showWorthOfUse(int itemType);
  void showChoice();

  Mode m_mode;
  int m_held = 0, m_unitValue = 0;
  int m_ratio = 1;  // items for one step of the stepper
  Stepper m_stepper;
  ItemIcon *m_input = nullptr, *m_output = nullptr;
};

}  // namespace plorx
