#pragma once

#include <limits>
#include <string_view>

#include "engine/base/Color.h"

namespace plorx {

// The one way in which a number comes out of a file: its reader says what it may be. What lies
// beyond is told there, where the file's name is known, and not met later as a screen that never
// ends or a picture without room.
struct Bounds {
  double least, most;

  bool hold(double number) const { return number >= least && number <= most; }
  // The number itself; throws ScriptError when it lies outside, or is none.
  double check(double number) const;
  // A text that is a number and nothing else.
  double read(std::string_view text) const;
};

// Further out than anything that is drawn.
inline constexpr Bounds kAnyPlace{-100'000, 100'000};
inline constexpr Bounds kAnyInt{std::numeric_limits<int>::min(), std::numeric_limits<int>::max()};

// RRGGBB or RRGGBBAA
Color readColor(std::string_view text);

}  // namespace plorx
