#pragma once

#include <functional>

#include "ui/View.h"

namespace plorx {

// Two arrows that turn from entry to entry, each hidden at its end. Entries count from 0; `turned`
// hears of every turn, not of the entry that it begins with.
struct Pager {
  View previous, next;

  void bind(int count, int index, const std::function<void(int index)>& turned) const;
};

}  // namespace plorx
