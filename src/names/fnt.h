#pragma once

#include "names/ResourceName.h"

// The font of all labels and text fields.
#define RES_FNT(F, V) \
  V(HuaKangYuanTi_TTF, "fnt/HuaKangYuanTi.TTF")

namespace plorx::res {
RES_FNT(RES_FRAME, RES_VALUE)
}
