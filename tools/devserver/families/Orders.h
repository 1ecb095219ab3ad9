#pragma once

#include <string>

namespace plorx::devserver {

class Visit;

inline constexpr int kFixRollsOrder = 100;

// Refuses an order that nobody knows or that lacks arguments.
void carryOutOrder(Visit& visit, int opt, const std::string& text);

}  // namespace plorx::devserver
