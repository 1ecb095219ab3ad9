/*
 * Cleans a text to fit a limit, on code points, so that no character is cut in its middle. fits()
 * runs the same cleaning and looks for a difference.
 */
#include "engine/base/TextLimit.h"

#include <utility>

#include "engine/base/Utf8.h"

namespace plorx {

std::u32string readable(std::string_view text, TextLimit limit) {
  constexpr std::u32string_view kBreaks = U"\n\r\v\f\u0085\u2028\u2029";
  std::u32string letters = decodeUtf8(text);
  char32_t before = 0;
  size_t kept = 0;
  for (const char32_t letter : letters) {
    // "\r\n" gives one break, made by the '\r'.
    if (std::exchange(before, letter) == U'\r' && letter == U'\n') continue;
    if (kBreaks.find(letter) != kBreaks.npos) {
      letters[kept++] = U'\n';
    } else if (letter == U'\t') {
      letters[kept++] = U' ';
    } else if (letter >= U' ' && (letter < 0x7F || letter > 0x9F)) {
      letters[kept++] = letter;
    }
  }
  letters.resize(kept);
  if (limit.lines <= 1) {
    // With nothing but breaks, npos + 1 is 0 and all is erased.
    letters.erase(letters.find_last_not_of(U'\n') + 1);
    letters.erase(0, letters.find_first_not_of(U'\n'));
  }
  if (letters.size() > limit.letters) letters.resize(limit.letters);
  size_t lines = 1;
  for (char32_t& letter : letters) {
    // With two lines allowed, "a\nb\nc" becomes "a\nb c".
    if (letter == U'\n' && ++lines > limit.lines) letter = U' ';
  }
  return letters;
}

bool fits(std::string_view text, TextLimit limit) {
  return encodeUtf8(readable(text, limit)) == text;
}

}  // namespace plorx
