#pragma once

namespace plorx::drive {

// With which code a server refuses what the player asks under that message id: one that fits the
// family, another one for each turn.
int fittingRefusal(int messageId, int turn);

}  // namespace plorx::drive
