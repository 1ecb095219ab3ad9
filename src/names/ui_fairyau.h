/*
 * Puts the guild's xm_ names into plorx::res as bare tokens; the guild dungeon and campaign lists
 * add further names with the same prefix.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the guild and its territory.
#define RES_UI_FAIRYAU(F, V) \
  F(xm_biaotidiban) F(xm_chuangjianxianmeng) F(xm_daohanglan) F(xm_daohanglanfengexian) \
  F(xm_diwen1) F(xm_diwen2) F(xm_diwen3) F(xm_diwen4) F(xm_diwen5) F(xm_diwen6) F(xm_diwen7) \
  F(xm_diwen8) F(xm_fumengzhu) F(xm_gaoguang) F(xm_gaoguang1) F(xm_gonggaoban) F(xm_gonggaokuang) \
  F(xm_gongxiangtubiao) F(xm_guankadiban) F(xm_guankamengban) F(xm_guankamengban1) \
  F(xm_jindutiao1) F(xm_jindutiao3) F(xm_jindutiao4) F(xm_jindutiao5) F(xm_jindutiao7) \
  F(xm_mengzhu) F(xm_mijing) F(xm_mingchengkuang) F(xm_quanxian) F(xm_quanxianshezhi) \
  F(xm_renwuxinxikuang) F(xm_rumengdengji) F(xm_rumengxianzhi) F(xm_shendian) F(xm_shengdi) \
  F(xm_weixuanzhongaoguang) F(xm_weixuanzhonkuang) F(xm_xianmengbiaozhi) F(xm_xianmengID) \
  F(xm_xianmengmingcheng) F(xm_xianmengshengji) F(xm_xianmengshezhi) F(xm_xiaohao) \
  F(xm_xinxichangkuang) F(xm_xinxidiban) F(xm_xinxidiban2) F(xm_xiugaigonggao) F(xm_xuanzekuang) \
  F(xm_xuanzhonkuang) F(xm_zhanglao) F(xm_xianmengtouxiang) F(xm_mijing1) F(xm_qifubeijing) \
  F(xm_shendian1) F(xm_shengdi1) F(xm_diban) F(xm_xianmengshangdiang) F(xm_kunlunqunshan) \
  F(xm_diban4) F(xm_xinxitiao) F(xm_daojishi) F(xm_gerenjiangli) F(xm_lingdiguishu) \
  F(xm_lingdishuoming) F(xm_lingditequan) F(xm_lingdiziyuan) F(xm_shuomingkuang) \
  F(xm_zhengduolingdi) F(xm_xianmenglingdi)

namespace plorx::res {
// Look in the dungeon list before adding a number here, because series are split between the two:
// xm_diwen1 to 8 are here and 9 and 10 there, and xm_diban and xm_diban4 are here while xm_diban1
// and xm_diban2 are there. The xm_jindutiao run has only 1, 3, 4, 5 and 7, so a loop over it would
// hit gaps.
RES_UI_FAIRYAU(RES_FRAME, RES_VALUE)
}
