#pragma once

#include "player/ItemData.h"

namespace plorx {

enum class BagTab { All = 1, Equipment, Materials, Consumables };

// What a tab lists, in its order. Worn pieces are in none.
ItemData::Items entriesOf(BagTab tab);

}  // namespace plorx
