#pragma once

#include <string>

#include "engine/base/Ref.h"

namespace plorx {

class FileSource;
class Texture;
class Theme;
struct PictureRule;

// Whether the rule names a sheet of drawings: draw="drawings/city.xml", or with "#id" behind it.
bool namesDrawing(const PictureRule& rule);
// The drawing of that id, or else of the picture's own name. docs/theme.md has the format. `sign`
// names another one, "frost_3", that lies on its middle: its number chooses the tone, and both are
// fitted from 128 points to the picture. Without an id there is only the sign.
Ref<Texture> makeDrawing(const FileSource& files, const Theme& theme, const PictureRule& rule,
                         const std::string& picture, const std::string& sign = "");

}  // namespace plorx
