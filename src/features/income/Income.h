#pragma once

#include "ui/Callback.h"

namespace plorx {

class QKMessage;

// Custom event: the player has closed the money tree or the spirit cauldron.
inline constexpr const char* kConvertClosedEvent = "ConvertLayerClose";

void addIncomeRoutes(QKMessage& connection);
// MODULE_YQS, MODULE_LYH and their batch screens. MODULE_GMTL offers the stamina items of the bag,
// if there are any; with `true` as its first argument it goes straight to the purchase.
void addIncome();

// Each asks the server for today's price, and then the player.
void buyEnergy();
void buyMovePower(Callback<> bought = {});

}  // namespace plorx
