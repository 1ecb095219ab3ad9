#pragma once

#include "widgets/Screen.h"

namespace plorx {

// Asks the server for today's price, and opens one of the two popups below.
void offerStamina(bool isBuyPower);

// Stamina for premium currency.
class BuyPowerLayer : public Screen {
 public:
  BuyPowerLayer();

 private:
  void showOffer();
  void buyPower();
};

// The three foods that give stamina.
class StaminaItemsLayer : public Screen {
 public:
  StaminaItemsLayer();

 private:
  void showRows();
  void use(int item);
};

}  // namespace plorx
