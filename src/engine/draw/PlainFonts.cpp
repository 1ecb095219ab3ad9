/*
 * Stands in for real fonts with widths guessed per letter; paint() fills a block of the size that
 * measure() gives, so both agree on the layout.
 */
#include "engine/draw/PlainFonts.h"

#include "engine/draw/TextWrap.h"

namespace plorx {

Size PlainFonts::measure(std::string_view text, const TextStyle& style) {
  // Three narrow letters at size 20 take 33 points, three wide ones 60.
  const auto advance = [&](char32_t letter) { return style.size * (isWide(letter) ? 1.f : 0.55f); };
  const std::vector<TextLine> lines = wrapText(text, style.wrapWidth, advance);
  float widest = 0;
  for (const TextLine& line : lines) {
    float width = 0;
    for (const char32_t letter : line.letters) width += advance(letter);
    widest = std::max(widest, width);
  }
  return {widest, static_cast<float>(lines.size()) * style.lineHeight()};
}

Bitmap PlainFonts::paint(std::string_view text, const TextStyle& style, float pixelsPerPoint) {
  const Size size = measure(text, style);
  // Twice, for both sides: a stroke of 1 at 1.5 pixels per point rounds to 2 and adds 4.
  const int border = 2 * style.border(pixelsPerPoint);
  return Bitmap(static_cast<int>(size.width * pixelsPerPoint) + border,
                static_cast<int>(size.height * pixelsPerPoint) + border, style.color);
}

}  // namespace plorx
