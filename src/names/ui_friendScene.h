/*
 * Puts hy_ names into plorx::res as bare tokens.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the friends screen.
#define RES_UI_FRIEND_SCENE(F, V) \
  F(hy_dangqianhaoyou) F(hy_GMmeishuzi) F(hy_jinrizhuzhan) F(hy_leijizhuzhan) F(hy_renwujianjie) \
  F(hy_shezhikapaijia) F(hy_shousuodi) F(hy_suoding) F(hy_wenbenkuang) F(hy_xiaodiban) \
  F(hy_xiaodiban1) F(hy_suozaixianmeng) F(hy_dengjimengban)

namespace plorx::res {
// Two more hy_ names, hy_shoujianren and hy_shurunichengkuang, come from the first shared list.
RES_UI_FRIEND_SCENE(RES_FRAME, RES_VALUE)
}
