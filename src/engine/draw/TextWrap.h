#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace plorx {

struct TextLine {
  size_t begin;  // of the text's letters
  std::u32string letters;
};

// Breaks a text into lines of at most `width` (0: only where it is written so). Latin words stay
// whole where they fit; wide letters break anywhere, but no line begins with a closing sign or a
// blank, and no sentence ends with a line of one letter. Blanks at a break belong to no line.
std::vector<TextLine> wrapText(std::string_view text, float width,
                               const std::function<float(char32_t)>& advance);

// A letter that fills a square: Chinese and its signs.
constexpr bool isWide(char32_t letter) { return letter >= 0x2E80 && letter != U'\xFFFD'; }

}  // namespace plorx
