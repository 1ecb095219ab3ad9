#pragma once

#include <string_view>

namespace plorx {

// For a program that was called with a `word` that asks for help, or that it does not know. Tells
// its usage, and gives what main() returns.
int tellUsage(std::string_view word, const char* usage);

}  // namespace plorx
