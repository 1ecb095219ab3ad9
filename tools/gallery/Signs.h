#pragma once

#include <string>

namespace plorx {
class Director;
}

namespace plorx::gallery {

// Each sign of skills and bonuses in the sizes that screens show, every card with its skills, all
// treasures and all runes.
void drawSigns(Director& director, const std::string& folder);

}  // namespace plorx::gallery
