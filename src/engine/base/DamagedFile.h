#pragma once

#include <string_view>

namespace plorx {

// Names a file on the error output that is there and cannot be used, for whoever has put it there.
// The game goes on without it. May be called by any thread.
void tellDamaged(std::string_view file, std::string_view why = "is damaged");

}  // namespace plorx
