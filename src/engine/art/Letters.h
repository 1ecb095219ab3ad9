#pragma once

#include "engine/draw/Render.h"

namespace plorx {

class Attributes;

// Files and servers get no larger letters: those would fill the window, and the memory.
inline constexpr float kLargestFont = 200, kWidestStroke = 20;

// What skins and layouts say of their letters: `font` (its size), `color` and `stroke`.
void readLetters(Attributes& from, TextStyle& style);

}  // namespace plorx
