#pragma once

#include "devserver/Visit.h"

namespace plorx::devserver {

// Takes the runes that a fight's result reports, as far as he has them: no result is refused for
// it.
void useRunes(Visit& visit, int rune, int count = 1);
void useRunes(Visit& visit, const ItemUnits& runes);

}  // namespace plorx::devserver
