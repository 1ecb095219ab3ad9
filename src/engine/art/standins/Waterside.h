#pragma once

#include <string_view>

#include "engine/art/standins/Painting.h"

namespace plorx {

// What stands and grows by the water, each filling its picture.

// An old man in a straw hat on a rock, facing right. His line ends in the lower right corner.
void paintAngler(Painting& painting, Color robe);
void paintReeds(Painting& painting, std::string_view name, Color plume);
// Planks on posts, with a lantern.
void paintJetty(Painting& painting, Color wood);
// Five blossoms among their leaves.
void paintLotus(Painting& painting, std::string_view name, Color blossom);
void paintPeach(Painting& painting, Color blush);

}  // namespace plorx
