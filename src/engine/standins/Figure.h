#pragma once

#include <string_view>

#include "engine/standins/Painting.h"

namespace plorx {

// A person in a long robe, from the crown to the hem; face, hair, colours and weapon follow from
// the name. `crown` is the middle of the top of the head.
void paintFigure(Painting& painting, std::string_view name, Vec2 crown, float height);

}  // namespace plorx
