#pragma once

namespace plorx {

class QKMessage;

void addShopRoutes(QKMessage& connection);
void addShop();

// The pedlar of the last exploration answer, in place of the board. `steps` led to him.
void openPedlar(int difficulty, int steps);

}  // namespace plorx
