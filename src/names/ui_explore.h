/*
 * Puts the exploration names into plorx::res, some as bare tokens and some tied to a file string.
 * Tile names and event names form two families that partly match each other. Older-style names
 * such as ts_dizhuanluyu go through V to an img_ file, while others use an img_ or ts_event_ name
 * directly as the token.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the exploration.
#define RES_UI_EXPLORE(F, V) \
  F(ts_baoxiang) F(ts_biankuang) F(ts_bianshen) F(ts_bianshen1) F(ts_chaogechengjiao) \
  F(ts_dadiban) F(ts_dianjibaoxiang) F(ts_diban) F(ts_diban1) F(ts_diban2) F(ts_diban3) \
  F(ts_dibangaoguang) F(ts_difangxinxi) F(ts_dizhuanjieshu) V(ts_dizhuankaishi, "img_kais.png") \
  V(ts_dizhuanvendaris, "img_dizhuanvendaris.png") V(ts_cloud_img, "img_yun.png") \
  V(ts_dizhuanguang, "ts_gq.png") V(ts_dizhuanluyu, "img_dizhuanluyu.png") \
  V(ts_dizhuantianguan, "img_dizhuantianguan.png") V(ts_dizhuanwuhun, "img_dizhuanwuhun.png") \
  V(ts_dizhuanxialu, "img_dizhuanxialu.png") V(ts_dizhuanxianjie, "img_dizhuanxianjie.png") \
  V(ts_dizhuanxianren, "img_dizhuanxianren.png") V(ts_dizhuanxunhuo, "img_dizhuanxunhuo.png") \
  V(ts_dizhuanyunyou, "img_dizhuanyunyou.png") F(ts_donhailongon) F(ts_duiwupeizhi) \
  F(ts_fengexian) F(ts_vendarispintu) F(ts_heishaizi1) F(ts_heishaizi2) F(ts_heishaizi3) \
  F(ts_heishaizi4) F(ts_heishaizi5) F(ts_heishaizi6) F(ts_jianbiandiban) F(ts_jiluxiangqing) \
  F(ts_jindutiao) F(ts_jindutiao1) F(ts_jindutiaokuang) F(ts_liuxianhuanjing) F(ts_luyuqixi) \
  F(ts_nandudiyu) F(ts_nanduemeng) F(ts_nandujiandan) F(ts_nandukuangbao) F(ts_nandukuannan) \
  F(ts_nanduzhondeng) F(ts_pintukuang) F(ts_pintukuang1) F(ts_qishanbinggu) F(ts_ruyibu) \
  F(ts_ruyibu1) F(ts_shaizi1) F(ts_shaizi2) F(ts_shaizi3) F(ts_shaizi4) F(ts_shaizi5) \
  F(ts_shaizi6) V(ts_shijianvendarispintu, "ts_event_vendarispintu.png") \
  V(ts_shijianluyuqixi, "ts_event_luyuqixi.png") \
  V(ts_shijianshenjiequshi, "ts_event_shenjiequshi.png") \
  V(ts_shijiantianguancifu, "ts_event_xianguancifu.png") F(ts_shijiantonji) \
  V(ts_shijianwuhunjuexing, "ts_event_wuhunjuexing.png") \
  V(ts_shijianxialuxiangfeng, "ts_event_xialuxiangfeng.png") \
  V(ts_shijianxianrenzhidian, "ts_event_xianrenzhilu.png") \
  V(ts_shijianxunhuobaowu, "ts_event_huodebaowu.png") \
  V(ts_shijianyunyoushangren, "ts_event_yunyoushangren.png") F(ts_tanchuangdiban1) F(ts_tansuo) \
  F(ts_tansuodiban) F(ts_tansuowancheng) F(ts_tianguancifu) F(ts_wancheng) F(ts_wanchengdu) \
  F(ts_wuhunjuexing) F(ts_xialuxiangfeng) F(ts_xuanyuandixue) F(ts_xuanzhongguangxiao) \
  V(ts_xuanzhonkuang, "img9_ty_xuanzhonkuang.png") F(ts_yingmumilin) F(ts_suijichuansong) \
  F(img_dizhuanyibu) F(img_dizhuanweizhi) F(img_dizhuanshuaishen) F(img_dizhuanfushen) \
  F(img_dizhuanshunyi) F(img_dizhuanputi) F(img_dizhuanyiji) F(img_dizhuansuiji) \
  F(img_dizhuanyima) F(img_dizhuanniren) F(img_dizhuanzhanshan) F(ts_event_shuaishen) \
  F(ts_event_fushen) F(ts_event_shunyi) F(ts_event_putixianshu) F(ts_event_yiji) \
  F(ts_event_yima) F(ts_event_niren) F(ts_event_zhanshan)

namespace plorx::res {
// Do not derive a file from a ts_shijian name by swapping the prefix. ts_shijianluyuqixi does give
// ts_event_luyuqixi.png, but ts_shijianxunhuobaowu gives ts_event_huodebaowu.png and
// ts_shijianxianrenzhidian gives ts_event_xianrenzhilu.png. Tiles have exceptions too:
// ts_dizhuanguang is ts_gq.png. Of the eleven img_dizhuan tokens, yibu, weizhi and suiji have no
// ts_event_ token, and img_dizhuanputi goes with the longer ts_event_putixianshu. ts_shaizi and
// ts_heishaizi both run from 1 to 6, with no entry for 0.
RES_UI_EXPLORE(RES_FRAME, RES_VALUE)
}
