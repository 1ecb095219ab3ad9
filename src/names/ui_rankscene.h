/*
 * Expands one list of ph_ names into frame declarations in plorx::res.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the leaderboards.
#define RES_UI_RANKSCENE(F, V) \
  F(ph_1) F(ph_2) F(ph_3) F(ph_changfengexian) F(ph_changmianbandianji) F(ph_changmianbandianji1) \
  F(ph_fangshouzhanli) F(ph_fangshouzhanli1) F(ph_gongxianzhi) F(ph_huawenhuawen) \
  F(ph_jingjichangpaihangbang) F(ph_juqingjudubang) F(ph_juqingxingshu) F(ph_mengban) \
  F(ph_paiming) F(ph_tanchuangfengexian) F(ph_tongyongpaimingdi) F(ph_wanjiaxinxi) \
  F(ph_wdejingjichangpaiming) F(ph_wdepaiming) F(ph_wdexianmeng) F(ph_xianmenggongxianbang) \
  F(ph_zhanlipaihangbang) F(ph_zonggongxianzhi) F(ph_zongxingshu) F(ph_zuigaozhanli) \
  F(ph_zuigaozhanli1) F(ph_zuigaozhanliduiwu) F(ph_leigushanpaihangbang) F(ph_xianmengzhanlibang) \
  F(ph_xianmengzonzhanli) F(ph_xinxianniu) F(ph_xiqishouweibang) F(ph_zongongxianzhi) \
  F(ph_zuigaofangshouboshu) F(ph_xianmengxinxi)

namespace plorx::res {
// ph_zonggongxianzhi and ph_zongongxianzhi differ by a single letter and are two separate entries,
// so a slip in typing one still compiles and picks the other frame.
RES_UI_RANKSCENE(RES_FRAME, RES_VALUE)
}
