#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace plorx {

// Breaks a text into lines of at most `width` (0: only where it is written so). Latin words stay
// whole where they fit; wide letters break anywhere, but no line begins with a closing sign, and
// no sentence ends with a line of one letter.
std::vector<std::u32string> wrapText(std::string_view text, float width,
                                     const std::function<float(char32_t)>& advance);

// A letter that fills a square: Chinese and its signs.
constexpr bool isWide(char32_t letter) { return letter >= 0x2E80 && letter != U'\xFFFD'; }

}  // namespace plorx
