/*
 * Puts the tjyc_ names into plorx::res, most as bare frame names and two with a full path.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the lottery, and two loose pictures.
#define RES_UI_BONUS(F, V) \
  F(tjyc_csxx) F(tjyc_dhk) F(tjyc_diaoluoleibiao) F(tjyc_diban1) F(tjyc_diban2) F(tjyc_diban3) \
  F(tjyc_djtu) F(tjyc_gxhd) F(tjyc_jrjc) F(tjyc_jwhp) F(tjyc_kudi) F(tjyc_kudi1) F(tjyc_kudi2) \
  F(tjyc_wlcb) F(tjyc_wsdy) F(tjyc_xhzt) \
  V(tjyc_gonxihuode, "res/layout/ui/card/tjyc_gonxihuode.png") \
  V(tjyc_kapaibeimian, "res/layout/ui/card/tjyc_kapaibeimian.png") F(tjyc_kaiqimengban) \
  F(tjyc_vipkaiqi)

namespace plorx::res {
// The two paths begin with res/layout/ui/card/, so these pictures lie in the card folder despite
// being listed here.
RES_UI_BONUS(RES_FRAME, RES_VALUE)
}
