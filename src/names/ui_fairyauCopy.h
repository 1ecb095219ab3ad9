/*
 * Puts the guild dungeon's names into plorx::res, most of them a regular set of five frames for
 * each of ten places.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the guild dungeon.
#define RES_UI_FAIRYAU_COPY(F, V) \
  F(xm_anyingxia1) F(xm_anyingxia2) F(xm_bingfengyuan1) F(xm_bingfengyuan2) F(xm_diban1) \
  F(xm_diban2) F(xm_diwen10) F(xm_diwen9) F(xm_fenpeijilu) F(xm_guangmingdian1) \
  F(xm_guangmingdian2) F(xm_huianniu) F(xm_huifengling1) F(xm_huifengling2) F(xm_huoyanshan1) \
  F(xm_huoyanshan2) F(xm_jidutiao4) F(xm_jidutiao5) F(xm_jingedi1) F(xm_jingedi2) \
  F(xm_jumuxiang1) F(xm_jumuxiang2) F(xm_kenengdiaoluo) F(xm_lianganniu) F(xm_lvanniu) \
  F(xm_mcayx) F(xm_mcbfy) F(xm_mcgmd) F(xm_mchfl) F(xm_mchys) F(xm_mcjgd) F(xm_mcjmx) F(xm_mcxkj) \
  F(xm_mcylz) F(xm_mcysc) F(xm_rukouanyingxia1) F(xm_rukouanyingxia2) F(xm_rukoubingfengyuan1) \
  F(xm_rukoubingfengyuan2) F(xm_rukouguangmingdian1) F(xm_rukouguangmingdian2) \
  F(xm_rukouhuifengling1) F(xm_rukouhuifengling2) F(xm_rukouhuoyanshan1) F(xm_rukouhuoyanshan2) \
  F(xm_rukoujingedi1) F(xm_rukoujingedi2) F(xm_rukoujumuxiang1) F(xm_rukoujumuxiang2) \
  F(xm_rukouxukonjie1) F(xm_rukouxukonjie2) F(xm_rukouyangshachang1) F(xm_rukouyangshachang2) \
  F(xm_rukouyinleize1) F(xm_rukouyinleize2) F(xm_shenqingduilie) F(xm_xinxichangkuang1) \
  F(xm_xukonjie1) F(xm_xukonjie2) F(xm_yangshachang1) F(xm_yangshachang2) F(xm_yinleize1) \
  F(xm_yinleize2) F(xm_zhanlipin)

namespace plorx::res {
// A place such as xm_huoyanshan has forms 1 and 2, the same two with rukou after the prefix, and a
// short mc form made of initials, here xm_mchys. A new place needs all five to match the rest.
// xm_jidutiao4 and 5 are spelled without the n of the guild list's xm_jindutiao4 and 5, and are
// separate names.
RES_UI_FAIRYAU_COPY(RES_FRAME, RES_VALUE)
}
