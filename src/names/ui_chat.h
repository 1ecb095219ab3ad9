/*
 * Puts the zj_ names and one zjm_ name into plorx::res, all as bare tokens.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the chat.
#define RES_UI_CHAT(F, V) \
  F(zj_anniu) F(zj_biaotidi) F(zj_dawaikuang) F(zj_heikuang) F(zj_huadongtiao) \
  F(zj_huadongtiaochangdi) F(zj_kuang1) F(zj_lvseanniu) F(zj_shurukuang) F(zj_touxiang) \
  F(zj_xitongxiaoxi) F(zj_yeqian1) F(zj_yeqian2) F(zjm_jinbi)

namespace plorx::res {
// zj_yeqian1 and zj_yeqian2 have no unnumbered form.
RES_UI_CHAT(RES_FRAME, RES_VALUE)
}
