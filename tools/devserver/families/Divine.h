#pragma once

#include "devserver/Visit.h"

namespace plorx::devserver {

// The modules that a fortune can favour, by their numbers.
enum class Favour {
  fishing = 1,
  meditation,
  moneyTree,
  cityDefence,
  caves,
  cauldron,
  remains,
  exploration,
  dailyTasks,
  plunder,
  forge,  // never by itself
  fairyShop,
};

// What today's fortune makes of a gain, or of a price in the fairy shop.
int favoured(Visit& visit, Favour module, int amount);
// For the modules whose fortune is a chance of so many more items: 0 when it does not come.
int luckyFinds(Visit& visit, Favour module);
// Adds them to the first that is neither a currency nor a card.
void addLuckyFinds(Visit& visit, Favour module, Items& items);

}  // namespace plorx::devserver
