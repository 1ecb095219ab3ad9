#pragma once

#include <string>

#include "engine/base/Ref.h"

namespace plorx {

class Texture;
class Theme;
struct PictureRule;

// A picture in place of one that is missing, by the theme's rule. `caption` is the name of the
// thing that it shows, where there is one.
Ref<Texture> makeStandIn(const Theme& theme, const PictureRule& rule, const std::string& picture,
                         const std::string& caption);

}  // namespace plorx
