#pragma once

#include "tables/Row.h"

namespace plorx {

// The two rows that most screens ask for; the empty row for an unknown id.
Row itemRow(int itemId);
Row unitRow(int unitId);  // of a card or a monster

}  // namespace plorx
