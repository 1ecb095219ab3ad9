#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Color.h"
#include "engine/base/Geometry.h"

namespace plorx {

// The number in a table's cell. Fractions stay; a text that is no number is an error that names it.
double atoi(std::string_view text);

// The shortest form: 3, 2.5, at most 14 significant digits.
std::string numberText(double value);

// Characters of a UTF-8 text, each measured by its first byte alone; a cut one at the end counts.
size_t utfstrlen(std::string_view text);

// Reads "{x,y}".
Vec2 PointFromString(std::string_view text);

// White, green, blue, purple, orange, red for 1 to 6.
std::optional<Color> getNeedColor(int quality);

inline constexpr Color Color3B_BLACK{0, 0, 0};
inline constexpr Color Color3B_GRAY{192, 192, 192};
inline constexpr Color Color3B_WHITE{255, 255, 255};
inline constexpr Color Color3B_GREEN{0, 255, 0};
inline constexpr Color Color3B_RED{255, 0, 0};

}  // namespace plorx
