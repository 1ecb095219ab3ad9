/*
 * Declares the pmxs_ frame names in plorx::res from a single list, which RES_FRAME is applied to
 * entry by entry.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the misty mountain.
#define RES_UI_MOUNTAIN(F, V) \
  F(pmxs_baoji) F(pmxs_biaoti1) F(pmxs_biaoti2) F(pmxs_dianji) F(pmxs_dianjilingqu) \
  F(pmxs_dibaguan) F(pmxs_diban) F(pmxs_diban1) F(pmxs_diban2) F(pmxs_difangzhenron) \
  F(pmxs_dijiuguan) F(pmxs_diliuguan) F(pmxs_diqiguan) F(pmxs_direguan) F(pmxs_disangguan) \
  F(pmxs_dishiguan) F(pmxs_dishireguan) F(pmxs_dishisangguan) F(pmxs_dishisiguan) \
  F(pmxs_dishiwuguan) F(pmxs_dishiyiguan) F(pmxs_disiguan) F(pmxs_diwuguan) F(pmxs_diyiguan) \
  F(pmxs_fafang) F(pmxs_fagong) F(pmxs_guoguan) F(pmxs_jianliyulan) F(pmxs_jiaoying) \
  F(pmxs_jijiu) F(pmxs_jijiu1) F(pmxs_jindutiao0) F(pmxs_jindutiao1) F(pmxs_jindutiao2) \
  F(pmxs_jindutiao3) F(pmxs_jindutiao4) F(pmxs_jindutiao5) F(pmxs_jindutiao6) F(pmxs_kuang) \
  F(pmxs_lengque) F(pmxs_mengban) F(pmxs_mengban2) F(pmxs_mianfei) F(pmxs_mianfeizhiliao) \
  F(pmxs_mianfeizhiliao1) F(pmxs_mianzhan) F(pmxs_pinwei) F(pmxs_sanbi) F(pmxs_shangdian) \
  F(pmxs_VIP3) F(pmxs_weidao) F(pmxs_wufang) F(pmxs_wugong) F(pmxs_xin) F(pmxs_xuanzhe) \
  F(pmxs_xueliangtiao) F(pmxs_yiguan) F(pmxs_yiguan1) F(pmxs_zhanneijiacheng) \
  F(pmxs_zhengzaizhiliao1) F(pmxs_zhiliaowei) F(pmxs_zhiyuwaifaguang)

namespace plorx::res {
// Numbering differs from series to series: pmxs_jindutiao runs from 0 to 6, pmxs_biaoti has 1 and
// 2 but no plain form, and pmxs_diban has a plain form as well as 1 and 2. Check the list before
// forming a name from a number.
RES_UI_MOUNTAIN(RES_FRAME, RES_VALUE)
}
