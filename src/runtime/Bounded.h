#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

// Arithmetic on a server's numbers, which may be anything: what does not fit stops at the edge.
namespace plorx {

// Cuts off a fraction. What is no number is 0.
inline int bounded(double value) {
  constexpr double kMost = std::numeric_limits<int>::max();
  return std::isnan(value) ? 0 : static_cast<int>(std::clamp(value, -kMost, kMost));
}

inline int boundedSum(double a, double b) { return bounded(a + b); }
inline int boundedDifference(double a, double b) { return bounded(a - b); }

// For a level, a stage or a place as it is taken in: with this one can reckon freely.
inline int boundedLevel(int level) { return std::clamp(level, 0, 100'000); }

}  // namespace plorx
