/*
 * Fills a text from left to right: fillText() copies up to each %, readPlaceholder() takes the
 * placeholder apart, and placed() pads what plainText() makes of the next value. Values are used
 * strictly in order, and only a complete placeholder uses one up. A FillValue only views its text,
 * so the strings must live until the call returns.
 */
#include "runtime/Fill.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>

#include "runtime/Log.h"
#include "runtime/Values.h"

namespace plorx {

namespace {

struct Placeholder {
  char kind = 0;  // 'd', 's' or 'f'
  bool zeros = false, left = false;
  size_t width = 0;
  std::optional<int> precision;
  size_t length = 0;  // in the text, with the sign
};

// A width or precision beyond this is no placeholder but a damaged text.
constexpr int kMostDigits = 2;

// Moves `at` past the digits and gives nothing when there are none. It stops after two: of "%123d"
// it reads 12, the 3 is then no known kind, and the whole placeholder is refused.
std::optional<int> readNumber(std::string_view text, size_t& at) {
  const size_t start = at;
  int number = 0;
  while (at < text.size() && text[at] >= '0' && text[at] <= '9' && at - start < kMostDigits) {
    number = number * 10 + (text[at++] - '0');
  }
  return at == start ? std::nullopt : std::optional(number);
}

// Reads the placeholder whose % stands at the beginning of the text.
std::optional<Placeholder> readPlaceholder(std::string_view text) {
  Placeholder found;
  size_t at = 1;
  // The flags may come in either order and repeat. A leading 0 is taken here as a flag, so "%02d"
  // has zeros and width 2.
  for (; at < text.size() && (text[at] == '0' || text[at] == '-'); ++at) {
    (text[at] == '0' ? found.zeros : found.left) = true;
  }
  found.width = readNumber(text, at).value_or(0);
  // A point without digits means precision 0, as in "%.f". Without a point the precision stays
  // empty, and plainText() chooses the default.
  if (at < text.size() && text[at] == '.') found.precision = readNumber(text, ++at).value_or(0);
  if (at >= text.size()) return {};
  switch (text[at]) {
    case 'd':
    case 'i':
    case 'u':
      found.kind = 'd';
      break;
    case 's':
      found.kind = 's';
      break;
    case 'f':
    case 'g':
      found.kind = 'f';
      break;
    default:
      return {};
  }
  // `at` is on the kind letter: for "%02d" it is 3, so the length is 4.
  found.length = at + 1;
  return found;
}

// `digits` is the least number of digits, not counting the minus: -5 with 3 digits becomes "-005".
// A longer number is never cut.
std::string wholeText(int64_t value, int digits) {
  const std::string text = std::to_string(value);
  const size_t sign = value < 0;
  const size_t missing = std::max<int>(0, digits - static_cast<int>(text.size() - sign));
  return text.substr(0, sign) + std::string(missing, '0') + text.substr(sign);
}

std::string plainText(const Placeholder& place, const FillValue& value) {
  // The value's own type comes before the placeholder's kind: a text put in a %d or %.2f is shown
  // unchanged, and a precision does not shorten it.
  if (const auto* text = std::get_if<std::string_view>(&value.get())) return std::string(*text);
  const auto* whole = std::get_if<int64_t>(&value.get());
  const double number = whole ? static_cast<double>(*whole) : std::get<double>(value.get());
  if (place.kind == 'f') return fmt::format("{:.{}f}", number, place.precision.value_or(6));
  if (whole) return wholeText(*whole, place.kind == 'd' ? place.precision.value_or(1) : 1);
  // A fraction in a %d is cut towards zero, not rounded: 2.7 gives "2". Without trunc() the format
  // would make it 3.
  if (place.kind == 'd') return fmt::format("{:.0f}", std::trunc(number));
  return numberText(number);
}

std::string placed(const Placeholder& place, const FillValue& value) {
  std::string text = plainText(place, value);
  // The width counts bytes, so a character of several bytes uses up several places. A text that is
  // already wide enough is never cut.
  if (text.size() >= place.width) return text;
  const size_t missing = place.width - text.size();
  // Left alignment wins over zeros, since zeros behind a number would change its value.
  if (place.left) return text + std::string(missing, ' ');
  const bool number = !std::holds_alternative<std::string_view>(value.get());
  if (!place.zeros || !number) return std::string(missing, ' ') + text;
  // Zeros go behind the minus: -5 in "%04d" becomes "-005", not "00-5".
  return text.insert(text.starts_with('-') ? 1 : 0, missing, '0');
}

}  // namespace

std::string fillText(std::string_view text, std::span<const FillValue> values) {
  std::string filled;
  size_t next = 0;
  for (size_t at = 0; at < text.size();) {
    // Without a further % find() gives npos; min() turns that into the end of the text, so the
    // rest is copied and the loop ends.
    const size_t sign = std::min(text.find('%', at), text.size());
    filled += text.substr(at, sign - at);
    at = sign;
    if (at == text.size()) break;
    if (text.substr(at).starts_with("%%")) {
      filled += '%';
      at += 2;
      continue;
    }
    const std::optional<Placeholder> place = readPlaceholder(text.substr(at));
    // Only the % itself is copied here. The signs after it are read again as plain text, so the
    // placeholder shows as written and no value is used up.
    if (!place || next == values.size()) {
      cclog(place ? "no value for a placeholder of" : "stray % in", text);
      filled += '%';
      ++at;
      continue;
    }
    filled += placed(*place, values[next++]);
    at += place->length;
  }
  if (next < values.size()) cclog("more values than placeholders in", text);
  return filled;
}

}  // namespace plorx
