#pragma once

#include <cstdint>

namespace plorx {

// Attached to a node that shows one thing after another under the same name, as a list's row does:
// what it is about now. A press counts only while that stays the same.
struct Subject {
  int64_t id = 0;
};

}  // namespace plorx
