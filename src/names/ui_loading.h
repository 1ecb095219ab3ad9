#pragma once

#include "names/ResourceName.h"

// Frames of the loading screens.
#define RES_UI_LOADING(F, V) \
  F(ty_loading1) F(ty_loading3) F(ty_loadingbeijing0)

namespace plorx::res {
RES_UI_LOADING(RES_FRAME, RES_VALUE)
}
