/*
 * Turns text from files into checked numbers and colours; what does not fit ends in a ScriptError
 * that quotes it.
 */
#include "engine/base/FileNumber.h"

#include <fmt/format.h>

#include <charconv>

#include "engine/base/Guard.h"

namespace plorx {

double Bounds::check(double number) const {
  // NaN fails both comparisons, so it is refused as well.
  if (hold(number)) return number;
  throw ScriptError(fmt::format("{} is not between {} and {}", number, least, most));
}

double Bounds::read(std::string_view text) const {
  double number = 0;
  const char* end = text.data() + text.size();
  const auto result = std::from_chars(text.data(), end, number);
  // Text left over counts as an error: "12px" is no number.
  if (result.ec != std::errc() || result.ptr != end) {
    throw ScriptError(fmt::format("'{}' is no number", text));
  }
  return check(number);
}

Color readColor(std::string_view text) {
  uint32_t value = 0;
  const char* end = text.data() + text.size();
  if ((text.size() != 6 && text.size() != 8) ||
      std::from_chars(text.data(), end, value, 16).ptr != end) {
    throw ScriptError(fmt::format("'{}' is no colour", text));
  }
  // With eight digits the lowest byte is alpha: 11223380 gives 112233 and alpha 80.
  return text.size() == 6 ? Color::rgb(value) : Color::rgb(value >> 8, static_cast<uint8_t>(value));
}

}  // namespace plorx
