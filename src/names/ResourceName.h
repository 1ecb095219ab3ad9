#pragma once

#include <string_view>

// How the lists of names/ become constants of plorx::res. A list takes two macros: F(name) for a
// name that follows its module's rule, mostly name.png, and V(name, value) for any other value.
#define RES_VALUE(name, value) inline constexpr std::string_view name = value;
#define RES_FRAME(name) RES_VALUE(name, #name ".png")
