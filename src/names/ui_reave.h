/*
 * Declares the db_ frame names in plorx::res by running RES_FRAME over one list, the only place to
 * edit.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the treasure plunder.
#define RES_UI_REAVE(F, V) \
  F(db_daoju1) F(db_duobaodahui) F(db_jinriduoqufabao) F(db_lueduoanniu) F(db_mengban) \
  F(db_shuaxinanniu) F(db_suodingfabaosuipian) F(db_suodingshuliang) F(db_suotoutuxing) \
  F(db_wdejiangchi) F(db_xiaodiban) F(db_xiaotanchuangjiugong) F(db_xiaoxixian)

namespace plorx::res {
RES_UI_REAVE(RES_FRAME, RES_VALUE)
}
