/*
 * Declares frame names in plorx::res by applying RES_FRAME to one list. The prefix isn't uniform:
 * fl_taozi1 has it and taozi2 doesn't, so code that builds names from fl_ and a number would miss
 * the second.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the welfare screens.
#define RES_UI_WELFARE(F, V) \
  F(fl_1) F(fl_2) F(fl_3) F(fl_4) F(fl_5) F(fl_6) F(fl_7) F(fl_anniu1) F(fl_anniu2) \
  F(fl_beijing1) F(fl_beijing2) F(fl_biaoqian) F(fl_biaotikuang) F(fl_buqian) F(fl_daojishi) \
  F(fl_denglu) F(fl_diban1) F(fl_diban2) F(fl_diban3) F(fl_haibao) F(fl_haibao1) F(fl_jindutiao1) \
  F(fl_jindutiao2) F(fl_juese1) F(fl_juese2) F(fl_leiji) F(fl_liwu) F(fl_qiandaoban) \
  F(fl_qiandaocishu) F(fl_quanminfuli) F(fl_taozi1) F(fl_tielian1) F(fl_tielian2) \
  F(fl_wupinkuang) F(fl_wupinkuangdi) F(fl_xinxiban) F(taozi2) F(fl_yetou)

namespace plorx::res {
RES_UI_WELFARE(RES_FRAME, RES_VALUE)
}
