#pragma once

#include "engine/draw/Render.h"

namespace plorx {

// Measures text by a rule of thumb, for games without a window: a wide letter is as wide as high.
class PlainFonts : public FontSource {
 public:
  Size measure(std::string_view text, const TextStyle& style) override;
  Bitmap paint(std::string_view text, const TextStyle& style, float pixelsPerPoint) override;
};

}  // namespace plorx
