/*
 * Declares frame names from one list; qv_yishou alone lacks the xl_ prefix.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the shop.
#define RES_UI_SHOP(F, V) \
  F(qv_yishou) F(xl_kuang) F(xl_kuang1) F(xl_likeshuaxin) F(xl_pai) F(xl_xianlingdianpu) \
  F(xl_xianlingmidian) F(xl_xianyuanjiushi)

namespace plorx::res {
RES_UI_SHOP(RES_FRAME, RES_VALUE)
}
