/*
 * Overwrites a text style with the attributes given for its letters, passing the present values
 * along as defaults.
 */
#include "engine/art/Letters.h"

#include "engine/base/XmlFile.h"

namespace plorx {

void readLetters(Attributes& from, TextStyle& style) {
  style.size = from.number("font", style.size, {1, kLargestFont});
  style.color = from.color("color", style.color);
  from.line("stroke", style.stroke, style.strokeWidth, kWidestStroke);
}

}  // namespace plorx
