/*
 * Stands in for real fonts by fixed letter widths: text is measured by rule and painted as a
 * bitmap in one colour.
 */
#include "engine/PlainFonts.h"

#include "engine/Utf8.h"

namespace plorx {

Size PlainFonts::measure(std::string_view text, const TextStyle& style) {
  float widest = 0, width = 0;
  int lines = 1;
  const auto newLine = [&] {
    widest = std::max(widest, width);
    width = 0;
    ++lines;
  };
  for (const char32_t letter : decodeUtf8(text)) {
    if (letter == U'\n') {
      newLine();
      continue;
    }
    // At size 20 a Latin letter takes 11 points and a Chinese one 20.
    const float advance = style.size * (letter < 0x2E80 ? 0.55f : 1.f);
    // A letter wider than the wrap width still gets a line, without an empty one before it.
    if (style.wrapWidth > 0 && width > 0 && width + advance > style.wrapWidth) newLine();
    width += advance;
  }
  return {std::max(widest, width), static_cast<float>(lines) * style.size * 1.25f};
}

Bitmap PlainFonts::paint(std::string_view text, const TextStyle& style, float pixelsPerPoint) {
  const Size size = measure(text, style);
  return Bitmap(static_cast<int>(size.width * pixelsPerPoint),
                static_cast<int>(size.height * pixelsPerPoint), style.color);
}

}  // namespace plorx
