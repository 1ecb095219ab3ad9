/*
 * Converts between table text and values, counts UTF-8 characters and picks the colour of a
 * quality. Text that cannot be read ends in a ScriptError, also from PointFromString, which passes
 * both coordinates through atoi. A quality outside the palette is no error and gives an empty
 * optional.
 */
#include "runtime/Values.h"

#include <fmt/format.h>

#include "engine/base/Guard.h"
#include "runtime/TableData.h"

namespace plorx {

double atoi(std::string_view text) {
  const std::optional<double> number = cellNumber(text);
  if (!number) throw ScriptError("not a number: \"" + std::string(text) + "\"");
  return *number;
}

std::string numberText(double value) { return fmt::format("{:.14g}", value); }

size_t utfstrlen(std::string_view text) {
  size_t count = 0;
  for (size_t at = 0; at < text.size(); ++count) {
    const auto first = static_cast<unsigned char>(text[at]);
    // A stray continuation byte (0x80 to 0xBF) advances by one and counts as a character. The step
    // may pass the end of the text, which simply ends the loop.
    at += first >= 0xFC   ? 6
          : first >= 0xF8 ? 5
          : first >= 0xF0 ? 4
          : first >= 0xE0 ? 3
          : first >= 0xC0 ? 2
                          : 1;
  }
  return count;
}

Vec2 PointFromString(std::string_view text) {
  const size_t open = text.find('{'), comma = text.find(','), close = text.find('}');
  // npos is the largest size_t, so a missing brace or comma fails these order tests too. In
  // "{3,4}" the positions are 0, 2 and 4.
  if (close == text.npos || open > comma || comma > close) throw ScriptError("字符串无效");
  return {static_cast<float>(atoi(text.substr(open + 1, comma - open - 1))),
          static_cast<float>(atoi(text.substr(comma + 1, close - comma - 1)))};
}

std::optional<Color> getNeedColor(int quality) {
  constexpr Color kColors[] = {{237, 226, 204}, {156, 228, 9},  {74, 204, 254},
                               {195, 92, 237},  {252, 197, 21}, {255, 90, 72}};
  if (quality < 1 || quality > static_cast<int>(std::size(kColors))) return {};
  return kColors[quality - 1];
}

}  // namespace plorx
