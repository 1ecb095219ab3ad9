/*
 * Puts the bb_ names into plorx::res, each passed to RES_FRAME as a bare token.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the bag.
#define RES_UI_BAG(F, V) \
  F(bb_chushoudanjia) F(bb_huoqutujing) F(bb_huoqutujingdi) F(bb_jiahaoanniu) F(bb_jianhaoanniu) \
  F(bb_jiazhimeishuzi) F(bb_linglijiazhi) F(bb_lvjingyantiao) F(bb_lvjingyantiaodi) \
  F(bb_lvjingyanwaikuang) F(bb_quanbuanniu) F(bb_shangla) F(bb_shoujiameishuzi) F(bb_tilijiazhi) \
  F(bb_zhongjian) F(bb_zuizhonghuode)

namespace plorx::res {
// No semicolon follows the expansion, so RES_FRAME has to yield complete declarations.
RES_UI_BAG(RES_FRAME, RES_VALUE)
}
