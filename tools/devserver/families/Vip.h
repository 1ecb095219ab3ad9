#pragma once

namespace plorx::devserver {

class Visit;

// What the player's VIP level and his guild's castles allow: a column of the levels' table, such as
// VIP_BUY_ENERGY.
int privilege(Visit& visit, int column);
// With today; 0 without a month card.
int monthCardDays(Visit& visit);

}  // namespace plorx::devserver
