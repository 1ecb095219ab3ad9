#pragma once

#include "engine/base/Color.h"

namespace plorx {

class Painting;

// Each fills the picture. The tone is that of the coins, of the spirit and of the stones.
void paintMoneyTree(Painting& painting, Color tone);
void paintCauldron(Painting& painting, Color tone);
// Rings of jade, up to fifteen.
void paintHeap(Painting& painting, Color tone, int stones);

}  // namespace plorx
