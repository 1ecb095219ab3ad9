/*
 * Puts the campaign and team setup names into plorx::res as bare tokens, under several prefixes,
 * so the prefix alone does not tell which list holds a name.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the campaign and the team setup.
#define RES_UI_LEVEL(F, V) \
  F(qx_beijingkuang) F(qx_biaotilan) F(qx_bossziti) F(qx_changxixian) F(qx_chaodasuotou) \
  F(qx_damengban) F(qx_diaoluo) F(qx_difangziti) F(qx_fabaocelueziti) F(qx_fabaomeishuzi) \
  F(qx_fengexian) F(qx_fulucelue) F(qx_fulumeishuzi) F(qx_goumaixiaodi) F(qx_guanka1tu) \
  F(qx_guankaxiaodi1) F(qx_guankaxiaodimengban) F(qx_huawen) F(qx_jiangliziti) F(qx_kenenghuode) \
  F(qx_kongzhi) F(qx_saodanganniu) F(qx_saodangbiaoti) F(qx_saodangcishudi) F(qx_saodanghuode) \
  F(qx_saodangling) F(qx_saodangtubiao) F(qx_saodangwaikuang) F(qx_saodangwanchengziti) \
  F(qx_shanghai) F(qx_shidaodahui) F(qx_beizhankuang) F(qx_suotoutielian) F(qx_tansuoanniu) \
  F(qx_tiaozhananniu) F(qx_title1) F(qx_title2) F(qx_title3) F(qx_title4) F(qx_title5) \
  F(qx_weixuanzhonguang) F(qx_weixuanzhongzhuangtai) F(qx_xiahuaxian) F(qx_xiaoren) \
  F(qx_zhandouli1) F(qx_xiaofengexian) F(qx_xiaohaoziti) F(qx_xiaoxiala) F(qx_xiaoxiaodi) \
  F(qx_xiaoxinxian) F(qx_xingxingdi) F(qx_xuanqudi) F(qx_xuanzhongzhuangtai) F(qx_xunfangtianji) \
  F(qx_yihuode) F(qx_zhandouanniu) F(qx_zhiliao) F(qxdanjiameizhuzi) F(title_pic01) \
  F(title_pic02) F(title_pic03) F(title_pic04) F(title_pic05) F(title_pic06) F(title_pic07) \
  F(title_pic08) F(title_pic09) F(qx_xuanzhongkuang) F(qx_shaodangling) F(xm_jindu) \
  F(xm_tiaozhancishu) F(xm_yitongguan) F(xm_zhandoujieshu) F(qx_zhanbao) F(qx_xinximianban1) \
  F(xm_jishimengban) F(xm_xinximianban) F(qx_baoxianganniu) F(qx_biqiu) F(qx_jingying1) \
  F(qx_guankaxiaodi2) F(qx_jingying2) F(qx_qizi) F(qx_xianmeng1) F(qx_xianmeng2) F(qx_zhuxian1) \
  F(qx_zhuxian2) F(qx_direnxuanzhe) F(qx_duanfengexian) F(qx_xiaodiban) F(qx_wanchengdu) \
  F(dtfd_xuhao1) F(dtfd_xuhao2) F(dtfd_xuhao3) F(dtfd_xuhao4) F(dtfd_xuhao5) F(dtfd_xuhao6) \
  F(qx_beizhanmengban)

namespace plorx::res {
// Numbering differs between series: title_pic01 to title_pic09 carry a leading zero, while
// qx_title1 to qx_title5 and dtfd_xuhao1 to dtfd_xuhao6 do not. qx_saodangling and qx_shaodangling
// are two entries that differ by one letter. When extending the list, end each line but the last
// with a backslash, and put no // comment inside it: lines are joined before comments are removed,
// so the rest of the list would vanish.
RES_UI_LEVEL(RES_FRAME, RES_VALUE)
}
