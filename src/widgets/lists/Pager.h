#pragma once

#include <functional>
#include <string>

#include "ui/View.h"

namespace plorx {

// Two arrows that turn from entry to entry, each hidden at its end. Entries count from 0; `turned`
// hears of every turn, not of the entry that it begins with.
struct Pager {
  View previous, next;
  std::string screen;  // for the operation log

  void bind(int count, int index, const std::function<void(int index)>& turned) const;
};

}  // namespace plorx
