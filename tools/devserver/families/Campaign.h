#pragma once

#include "tables/StageMaps.h"

namespace plorx::devserver {

class Visit;

// The number that keeps when he has won his last star in the story; 0 for the veteran's own.
inline constexpr const char* kStarsReachedAt = "campaign.starsReachedAt";

// Of a story or elite stage; 0 until it is cleared.
int starsOf(Visit& visit, int stage, StageKind kind = plot_normal);

}  // namespace plorx::devserver
