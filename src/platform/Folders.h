#pragma once

#include <string>

namespace plorx {

// Where the program lies, with res/ beside it.
std::string programFolder();
// Where the system keeps a player's files for this game.
std::string playerFolder();

}  // namespace plorx
