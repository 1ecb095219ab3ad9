/*
 * Declares the rw_ frame names in plorx::res, each written once in the list and passed through
 * RES_FRAME.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the task list.
#define RES_UI_TASK(F, V) \
  F(rw_daoju) F(rw_duanfengexian) F(rw_gouyu) F(rw_huawen) F(rw_jingyan) F(rw_jinqian) \
  F(rw_leijixianyuan) F(rw_lingli) F(rw_saodangling) F(rw_tili) F(rw_xianyuan) \
  F(rw_xianyuanjiushi) F(rw_xiaoyuantubiao) F(rw_xinxigezi) F(rw_yueli)

namespace plorx::res {
RES_UI_TASK(RES_FRAME, RES_VALUE)
}
