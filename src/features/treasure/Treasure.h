#pragma once

namespace plorx {

// The module id of the treasure house.
void addTreasure();

}  // namespace plorx
