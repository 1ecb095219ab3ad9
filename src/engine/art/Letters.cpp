#include "engine/art/Letters.h"

#include "engine/base/XmlFile.h"

namespace plorx {

void readLetters(Attributes& from, TextStyle& style) {
  style.size = from.number("font", style.size);
  style.color = from.color("color", style.color);
  from.line("stroke", style.stroke, style.strokeWidth);
  if (style.size > kLargestFont) from.fail("has too large a font");
  if (style.strokeWidth > kWidestStroke) from.fail("has too wide a stroke");
}

}  // namespace plorx
