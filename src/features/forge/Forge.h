#pragma once

#include <vector>

namespace plorx {

// Custom event: the pages of openForgePages() have closed.
inline constexpr const char* kForgePagesClosedEvent = "MyEquipListLayerClose";

// The forge's pages over everything, for these pieces, with one of them chosen. Entry 1 is
// strengthening.
inline void openForgePages(const std::vector<int>& /*keys*/, int /*entry*/, int /*chosenKey*/) {}

}  // namespace plorx
