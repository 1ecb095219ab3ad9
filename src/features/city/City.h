#pragma once

namespace plorx {

// Where the player arrives after his login.
void addCity();

}  // namespace plorx
