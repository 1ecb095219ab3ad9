#pragma once

#include <string_view>

#include "engine/art/standins/Painting.h"

namespace plorx {

enum class Ground { None, Terrace, Water };

// Hills in mist under a moon or a low sun; time of day and shapes follow from the name. A terrace
// in the foreground gives figures a place to stand.
void paintScenery(Painting& painting, std::string_view name, Ground ground);

}  // namespace plorx
