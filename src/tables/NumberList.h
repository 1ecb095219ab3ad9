/*
 * Splits a cell at its bars and reads each piece as a whole number, in order; an empty cell gives
 * an empty list.
 */
#pragma once

#include <string_view>
#include <vector>

#include "tables/Row.h"

namespace plorx {

// Of a cell such as "9|40|11".
inline std::vector<int> numbersIn(std::string_view cell) {
  std::vector<int> numbers;
  while (!cell.empty()) {
    const size_t bar = cell.find('|');
    numbers.push_back(cellWhole(cell.substr(0, bar)));
    // A bar at the very end adds no number: after the 9 of "9|" nothing is left and the loop
    // stops.
    cell = bar == cell.npos ? "" : cell.substr(bar + 1);
  }
  return numbers;
}

}  // namespace plorx
