#pragma once

#include <string_view>

#include "engine/draw/Render.h"

namespace plorx {

// Paints a small sign around the middle of a bitmap: x, plus, minus, check, left, right, up, down,
// star, lock, more. Throws ScriptError for any other name.
void paintGlyph(Bitmap& bitmap, std::string_view name, float pixels, Color color, Color outline,
                float outlineWidth);

}  // namespace plorx
