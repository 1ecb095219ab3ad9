/*
 * Puts a few more shared names into plorx::res, two of them with explicit file strings.
 */
#pragma once

#include "names/ResourceName.h"

// Further shared frames: masks and popup backgrounds.
#define RES_UI_COMMON_RESOURCE2(F, V) \
  F(qx_beikuang) F(qx_mengban) V(ty_chongzhitanchuan, "ty_heikuang.png") F(ty_dengluxiaodi) \
  F(ty_guizhekuangti) V(ty_mengban, "ty_heikuang.png") F(zl_xiaotanchuang) F(ty_chonzhidiban)

namespace plorx::res {
// ty_chongzhitanchuan and ty_mengban both name ty_heikuang.png, so changing that picture affects
// users of either.
RES_UI_COMMON_RESOURCE2(RES_FRAME, RES_VALUE)
}
