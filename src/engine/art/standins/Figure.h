#pragma once

#include <string_view>

#include "engine/art/standins/Painting.h"

namespace plorx {

// A person in a long robe, from the crown to the hem; face, hair, colours and weapon follow from
// the name. `crown` is the middle of the top of the head.
void paintFigure(Painting& painting, std::string_view name, Vec2 crown, float height);

// What the person of that name wears: the same wherever he is shown.
struct FigureColors {
  Color robe, trim, hair;
};
FigureColors figureColors(std::string_view name);

}  // namespace plorx
