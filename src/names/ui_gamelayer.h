/*
 * Puts the battle screen's names into plorx::res, mixing bare tokens with names tied to a file
 * string. Large parts are regular sets meant to be picked by digit, side or kind, so a missing
 * member would leave a hole for code that selects among them. The strings allow two names to share
 * one picture.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the battle screen: bars, banners, captions, digits, results.
#define RES_UI_GAMELAYER(F, V) \
  F(js_xingxing) F(js_xingxingdi) F(ty_xiaobaoxiang) F(qx_shangpaikuang) F(qx_bossxuetiao) \
  V(qx_bossxuetiaoheidi, "img_zd_xuetiaodi2.png") \
  V(qx_bossxuetiaowaikuang, "img_zd_xuetiaodi2.png") F(qx_bosszi) \
  V(qx_chengqiangtubiao, "prog_zdchengqiang.png") \
  V(qx_chengqiangxuetiao, "prog_zd_chengqiangxue_.png") F(qx_chongxintiaozhan) F(qx_exp) \
  F(qx_fulujinkuang) F(qx_fulukuangdi) F(qx_guangxiao) F(qx_hongditiaoheidi) F(qx_jiesuanjingyan) \
  F(qx_jiesuanjingyandi) F(qx_jiesuanjingyanwaikuang) F(qx_jinzishiyong) F(qx_jinzishiyong1) \
  F(qx_jinzishiyong2) F(qx_jixuyouxi) F(qx_kapaitubiao) F(qx_lititubiao) F(qx_lvditiao) \
  F(qx_renwudi) F(zdjs1) V(qx_huangtiao, "prog_zd_nuqitiao.png") F(qx_renwunuqitiao2) \
  F(qx_renwunuqitiao_gb) F(qx_renwuxuetd) F(qx_renwuxuetiao1) F(qx_renwuxuetiao2) \
  F(qx_renwuxuetiao3) F(ty_shalou) F(qx_shengjila) F(qx_shuchutongji) F(qx_shuchuziti) \
  F(qx_tuichuyouxi) F(qx_xiaogaoguang) F(qx_xingzdsl) F(qx_zantinganniu) F(qx_zantingkuangti) \
  F(qx_zantingyouxiziti) F(qx_zhandoushengli) F(qx_zhanqi) F(qx_zhuzhaotubiao) \
  V(qx_zidonzhangdou, "btn_zd_quxiao.png") F(qx_guankajiantou) \
  V(qx_zidonzhangdou1, "img_zy_zidon.png") F(qxzl_gedanghong) F(qxzl_gedanglan) \
  F(qxzl_mianyihong) F(qxzl_mianyilan) F(qxzl_shanbihong) F(qxzl_shanbilan) F(tx_baoxiang_xiao1) \
  F(ty_bjjd) F(ty_bjts) F(ty_fsjd) F(ty_fsts) F(ty_fyjd) F(ty_fyts) F(ty_gjjd) F(ty_gjts) \
  F(ty_gsjd) F(ty_gsts) F(ty_HPjd) F(ty_HPts) F(ty_jsjd) F(ty_jsts) F(ty_kbjd) F(ty_kbts) \
  F(ty_mzjd) F(ty_mzts) F(ty_qsxjd) F(ty_qsxts) F(ty_sbjd) F(ty_sbts) F(ty_shjd) F(ty_shts) \
  F(ty_skjd) F(ty_skts) F(zd_fen_0) F(zd_fen_1) F(zd_fen_2) F(zd_fen_3) F(zd_fen_4) F(zd_fen_5) \
  F(zd_fen_6) F(zd_fen_7) F(zd_fen_8) F(zd_fen_9) F(zd_fen_jb_0) F(zd_fen_jb_1) F(zd_fen_jb_2) \
  F(zd_fen_jb_3) F(zd_fen_jb_4) F(zd_fen_jb_5) F(zd_fen_jb_6) F(zd_fen_jb_7) F(zd_fen_jb_8) \
  F(zd_fen_jb_9) F(zd_fen_jb_h) F(zd_hong_0) F(zd_hong_1) F(zd_hong_2) F(zd_hong_3) F(zd_hong_4) \
  F(zd_hong_5) F(zd_hong_6) F(zd_hong_7) F(zd_hong_8) F(zd_hong_9) F(zd_hong_jb_0) \
  F(zd_hong_jb_1) F(zd_hong_jb_2) F(zd_hong_jb_3) F(zd_hong_jb_4) F(zd_hong_jb_5) F(zd_hong_jb_6) \
  F(zd_hong_jb_7) F(zd_hong_jb_8) F(zd_hong_jb_9) F(zd_hong_jb_h) F(zd_huang_0) F(zd_huang_1) \
  F(zd_huang_2) F(zd_huang_3) F(zd_huang_4) F(zd_huang_5) F(zd_huang_6) F(zd_huang_7) \
  F(zd_huang_8) F(zd_huang_9) F(zd_lv_0) F(zd_lv_1) F(zd_lv_2) F(zd_lv_3) F(zd_lv_4) F(zd_lv_5) \
  F(zd_lv_6) F(zd_lv_7) F(zd_lv_8) F(zd_lv_9) F(zd_lv_h) F(zdsj_jt) F(zdsj_k) F(zdsj_ZT) \
  V(swxq_1, "img_zd_diyibo.png") V(swxq_2, "img_zd_dierbo.png") V(swxq_3, "img_zd_disanbo.png") \
  V(swxq_4, "img_zd_disibo.png") V(swxq_5, "img_zd_diwubo.png") \
  V(swxq_di, "img_zd_jijianglaixi.png") V(swxq_moshui, "img_zd_jijianglaixi.png") F(swxq_tanhao) \
  F(qx_zhanlipin) F(qx_zhandoujieshu) F(qx_baoxiangmizhen) F(qx_dabaoxiang) F(qx_pixiu) \
  F(qx_ruishou) F(qx_diaoluobaoxiang) F(js_fabao40032) F(js_fabao40033) F(js_lingdi)

namespace plorx::res {
// The digit sets zd_fen, zd_fen_jb, zd_hong, zd_hong_jb, zd_huang and zd_lv each hold 0 to 9, so
// 305 in the zd_hong set takes zd_hong_3, zd_hong_0 and zd_hong_5. Only zd_fen_jb, zd_hong_jb and
// zd_lv also have an _h entry. Thirteen ty_ stems come with both a jd and a ts ending, such as
// ty_gjjd and ty_gjts. swxq_1 to swxq_5 map to files whose numbers are words, from
// img_zd_diyibo.png to img_zd_diwubo.png. swxq_di and swxq_moshui share one picture, as do
// qx_bossxuetiaoheidi and qx_bossxuetiaowaikuang.
RES_UI_GAMELAYER(RES_FRAME, RES_VALUE)
}
