#pragma once

#include <string>

namespace plorx {
class Director;
}

namespace plorx::gallery {

// Who fights and what one sees of it: every figure, the effects as strips of frames, and the signs
// of states on their bearer.
void drawFigures(Director& director, const std::string& folder);

}  // namespace plorx::gallery
