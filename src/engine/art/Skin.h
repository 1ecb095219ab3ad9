#pragma once

#include <string>

#include "engine/base/Color.h"
#include "engine/base/Geometry.h"
#include "engine/draw/Render.h"

namespace plorx {

enum class SkinState { Normal, Pressed, Grey };

// The look of a panel, button, bar or frame, as the theme describes it.
struct Skin {
  std::string id;
  std::string off;  // the skin of a control that is not bright; empty: the same in grey
  Size size;        // of a control that has none of its own; 0 0: none
  Color fill{0, 0, 0, 0}, to{0, 0, 0, 0};  // from the top down to the bottom
  Color edge{0, 0, 0, 0};
  float edgeWidth = 0;
  float radius = 0;
  Color line{0, 0, 0, 0};  // a hair line inside the edge that bends inwards at the corners
  int shine = 0;           // how much the upper rim catches the light, in percent
  Color shadow{0, 0, 0, 0};
  float shadowBlur = 0, shadowDrop = 0;
  int pressed = 0;          // how much lighter (darker below 0), in percent, while held
  std::string glyph;        // a small sign in the middle: x, plus, minus, check, left ...
  float glyphSize = 0.34f;  // as a share of the height
  TextStyle text;           // of a caption on it, and of the glyph
};

}  // namespace plorx
