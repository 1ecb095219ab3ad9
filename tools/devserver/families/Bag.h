#pragma once

#include "devserver/Rules.h"

namespace plorx::devserver {

inline constexpr int kItemsLess = 331;

// Of every item that no family keeps elsewhere.
Rules::Keeper bagKeeper(int lessCode = kItemsLess);

}  // namespace plorx::devserver
