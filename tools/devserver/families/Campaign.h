#pragma once

#include "tables/StageMaps.h"

namespace plorx::devserver {

class Visit;

// Of a story or elite stage; 0 until it is cleared.
int starsOf(Visit& visit, int stage, StageKind kind = plot_normal);

}  // namespace plorx::devserver
