#pragma once

namespace plorx::devserver {

struct Visit;

// Gives the player a number of an item: currencies go to the role, all else into the bag, of which
// an update follows.
void give(Visit& visit, int itemId, int number);

// Takes premium currency; refuses the request when there is not enough.
bool payGold(Visit& visit, int gold);

// The role's changed values follow the answer as a push.
void pushRole(Visit& visit);

}  // namespace plorx::devserver
