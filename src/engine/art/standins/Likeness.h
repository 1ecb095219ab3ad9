#pragma once

#include "engine/art/standins/Painting.h"

namespace plorx {

class ArmatureData;

// A figure as it waits, stroke by stroke. `seen`, measured from where it stands, is fitted into
// `place`; when it is empty, the whole figure is.
void paintLikeness(Painting& painting, const ArmatureData& figure, Rect seen, Rect place);

}  // namespace plorx
