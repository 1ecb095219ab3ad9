#pragma once

#include <string_view>

#include "engine/nodes/FrameSeries.h"
#include "engine/nodes/Sprite.h"

namespace plorx {

// Never null: a missing picture must not stop a battle. A hue of 0 or -1 changes nothing.
Ref<Sprite> effectSprite(std::string_view picture, int hue = 0);

// A series of its own, for one that is shared has the length of whoever asked for it first. A first
// number below 0 plays it backwards.
Ref<FrameSeries> effectFrames(std::string_view prefix, int count, double delay, int first = 0,
                              int hue = 0);

}  // namespace plorx
