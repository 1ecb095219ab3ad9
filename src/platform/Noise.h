#pragma once

namespace plorx {

// Some libraries below SDL print many lines where the game has one of its own to say.

void hushAlsa();
// Only while a display is searched: later its messages are worth reading.
void hushWayland(bool hushed);

}  // namespace plorx
