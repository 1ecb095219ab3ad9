/*
 * Turns a list of frame names into string constants in plorx::res. The list macro defines nothing
 * by itself; the expansion at the end decides what each entry becomes. An entry is both the
 * constant's name and the file's, so its spelling must match the picture, odd or not:
 * sd_shangpinbeijign stands for "sd_shangpinbeijign.png".
 */
#pragma once

#include "names/ResourceName.h"

// Frames of a mixed set of screens.
#define RES_TEMP(F, V) \
  F(all_queding) F(all_queding1) F(all_quxiao) F(all_quxiao1) F(all_yuanshen_logo) \
  F(bb_chushouanniu) F(bb_chushouanniu1) F(bb_dadi6) F(bb_tanchuangxiaodi) F(gmBackground) \
  F(sd_beijing) F(sd_jiage) F(sd_juese) F(sd_qipao) F(sd_shangpinbeijign) F(sd_xianlindianpu) \
  F(tsjm_baoxiang) F(tsjm_baoxiang1) F(tsjm_daoju) F(tsjm_ditu) F(tsjm_duihuadi) \
  F(tsjm_fanhuianniu) F(tsjm_fanhuianniu1) F(tsjm_fenxianganniu) F(tsjm_fenxianganniu1) \
  F(tsjm_huishouanniu) F(tsjm_huishouanniu1) F(tsjm_jiantou) F(tsjm_jianying) F(tsjm_jindutiao) \
  F(tsjm_jindutiao1) F(tsjm_jiugongge) F(tsjm_longnv) F(tsjm_mengban) F(tsjm_mengban1) \
  F(tsjm_qietu1) F(tsjm_qietu2) F(tsjm_qietu3) F(tsjm_qietu4) F(tsjm_qietu5) F(tsjm_qietu6) \
  F(tsjm_qietu7) F(tsjm_qietu8) F(tsjm_qietu9) F(tsjm_qietuxiaodi) F(tsjm_quedinganniu) \
  F(tsjm_quedinganniu1) F(tsjm_renwu) F(tsjm_ruyibu) F(tsjm_ruyibu1) F(tsjm_ruyibudi) \
  F(tsjm_shiyonganniu) F(tsjm_shiyonganniu1) F(tsjm_tanchuangdi) F(tsjm_tanchuangdi1) \
  F(tsjm_tanchuangdi2) F(tsjm_tanchuangdi3) F(tsjm_tanchuangxiaodi) F(tsjm_tanchuangxiaodi1) \
  F(tsjm_tanchuangxiaodi2) F(tsjm_tansuo) F(tsjm_tansuo1) F(tsjm_tiaozhananniu) \
  F(tsjm_tiaozhananniu1) F(tsjm_tilidi) F(tsjm_tishidi) F(tsjm_touxiang) \
  F(tsjm_touxiangdixuanzhong) F(tsjm_xiaodi) F(tsjm_xiaodi1) F(tsjm_xiaodi2) F(tsjm_zhongdi) \
  F(tsjm_zhongdi1) F(tytc_xiaotanchuangheidi1) F(yx_dikuang2) F(yx_xitongmeishuzi) F(fbqb_bg) \
  F(ty_zhanlitishengdikuang)

namespace plorx::res {
// F(all_queding) becomes a constant all_queding with the value "all_queding.png". This list has no
// V entries. The constants are inline, so many sources may include this header.
RES_TEMP(RES_FRAME, RES_VALUE)
}
