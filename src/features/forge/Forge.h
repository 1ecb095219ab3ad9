#pragma once

#include <vector>

namespace plorx {

// Custom events: the pages of openForgePages() have closed; so has the screen that swallows and
// decomposes.
inline constexpr const char* kForgePagesClosedEvent = "MyEquipListLayerClose";
inline constexpr const char* kResolveClosedEvent = "ResloveLayerClose";

// The page on which the forge opens.
enum ForgeEntry { FORGE_STRENGTHEN = 1, FORGE_REFINE };

void addForge();

// The forge's pages over everything, for these pieces, with one of them chosen. Nothing opens when
// the player has none of them.
void openForgePages(const std::vector<int>& keys, int entry, int chosenKey);

}  // namespace plorx
