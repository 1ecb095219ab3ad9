#pragma once

#include "player/ItemData.h"

// What the forge looks up in the bag and the tables.
namespace plorx::ForgeLocalData {

inline constexpr int kEverySlot = -1;

// The player's pieces, worn or not, in the bag's order. Both levels are included. Element and
// attack type have no wildcard: 0 finds only the pieces that have none.
ItemData::Equipment getItemIDByAttr(int minLevel, int maxLevel, int element, int position,
                                    int attackType);
// What decomposing one yields.
int getWorldEarthByItemId(int itemId);

}  // namespace plorx::ForgeLocalData
