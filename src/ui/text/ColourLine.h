#pragma once

#include <span>
#include <string>

#include "engine/base/Color.h"

namespace plorx {

class Node;
class Text;

// A piece of a line in a colour of its own, so that a price or a name stands out.
struct ColourText {
  Color color;
  std::string info;
};

// Writes the pieces one after the other into the middle of a text, in its font. What was written
// there before goes.
Node& writeColourLine(Text& holder, std::span<const ColourText> pieces);

}  // namespace plorx
