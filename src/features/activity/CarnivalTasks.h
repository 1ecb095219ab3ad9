#pragma once

#include <string>

namespace plorx {

class Row;

// The tasks of the seven-day carnival, as rows of its table.

// The day's offer: it is bought, not earned.
bool isHalfPrice(const Row& task);
// What is to be done; empty for an unknown type.
std::string carnivalText(const Row& task);
// How far the player has come; empty for the types that do not show it.
std::string carnivalProgress(const Row& task, int progress);

}  // namespace plorx
