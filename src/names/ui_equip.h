/*
 * Puts the equipment names into plorx::res, each a bare token that RES_FRAME must turn into a
 * whole declaration.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the equipment screens.
#define RES_UI_EQUIP(F, V) \
  F(zl_beijing) F(zl_beijing1) F(zl_beijing2) F(zl_beijing4) F(zl_beijingkuang) F(zl_dadi) \
  F(zl_daduandi) F(zl_daduandi1) F(zl_dahuangdi) F(zl_datubiaodi) F(zl_datubiaodi1) F(zl_diwen) \
  F(zl_fujiashuxing) F(zl_fujiashuxingtiao) F(zl_gou) F(zl_hecheng) F(zl_hecheng1) F(zl_hecheng2) \
  F(zl_hechengtubiao) F(zl_jichushuxing) F(zl_jiezhitubiao) F(zl_jilian) F(zl_jiugonggeheidi) \
  F(zl_lianjiexian) F(zl_qianghua) F(zl_qianghua1) F(zl_shuxingkuang) F(zl_suotou) \
  F(zl_tihuananniu) F(zl_toukuitubiao) F(zl_wuqitubiao) F(zl_xiangliantubiao) F(zl_xiaogezi) \
  F(zl_xiaogezi1) F(zl_xiezitubiao) F(zl_xinfujiashuxing) F(zl_xinshuxing) F(zl_yeqian) \
  F(zl_yeqian1) F(zl_yeqian2) F(zl_yifutubiao) F(zl_yuankuang) F(zl_yuanshuxing) \
  F(zl_zhuangbeihecheng) F(ZL_zhuangbeijilian) F(zl_zhuangbeiqianghua) F(zl_zhuangbeitishidian) \
  F(zl_zhulian) F(zl_zhuzhao) F(zl_zhuzhao1) F(zl_fanhuianniu) F(zl_gaikuo) F(zl_jingliang) \
  F(zl_putong)

namespace plorx::res {
// C++ names are case-sensitive, so ZL_zhuangbeijilian has to be written with its capitals, unlike
// its zl_ neighbours. Numbered runs may have gaps: zl_beijing comes plain and with 1, 2 and 4, but
// not 3.
RES_UI_EQUIP(RES_FRAME, RES_VALUE)
}
