/*
 * Puts a long run of bare names into plorx::res through RES_FRAME, which gets the name and nothing
 * else, so any difference between two entries can come only from that token.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the card screens.
#define RES_UI_CARD(F, V) \
  F(kp_baikuang) F(kp_bencixianjie) F(kp_chaofanchu) F(kp_chaofanhou) F(kp_chaofanjingyuanman) \
  F(kp_chaofanyuan) F(kp_chaofanzhong) F(kp_chengkuang) F(kp_dadikuang) F(kp_dahuo) F(kp_dajin) \
  F(kp_damu) F(kp_dangqianxianjie) F(kp_daozi) F(kp_dashui) F(kp_datu) F(kp_dengji) F(kp_exp) \
  F(kp_fan) F(kp_fanzi) F(kp_fashufangyu) F(kp_fashugongji) F(kp_fengchu) F(kp_fenghou) \
  F(kp_fengyuan) F(kp_fengzhong) F(kp_fujiashuxing) F(kp_heisetouminggaodi) F(kp_heixian) \
  F(kp_honganniu) F(kp_huo) F(kp_huo1) F(kp_jichushuxing) F(kp_jin) F(kp_jin1) \
  F(kp_jindutiaoneirong) F(kp_jinengbiankuang) F(kp_jinengbiankuang1) F(kp_jinghun) \
  F(kp_jingjiedi) F(kp_jingyantiao) F(kp_jinjievendaris) F(kp_jinjierusheng) F(kp_jinjiewendao) \
  F(kp_jinxian) F(kp_kapaijiesao) F(kp_kapaijinengshengjidi) F(kp_kapaixiaodimengban) \
  F(kp_kejihuo) F(kp_lankuang) F(kp_lv) F(kp_lvkuang) F(kp_mingchengdi) F(kp_mu) F(kp_mu1) \
  F(kp_rushenchu) F(kp_rushenghou) F(kp_rushengyuan) F(kp_rushenzhong) F(kp_shengmingzhi) \
  F(kp_shengzi) F(kp_shenzi) F(kp_shui) F(kp_shui1) F(kp_shuzhikuang) F(kp_suoxudengji) \
  F(kp_suoxujingpo) F(kp_suoxulingli) F(kp_toumingdikuang) F(kp_tu) F(kp_tu1) F(kp_wendaochu) \
  F(kp_wendaohou) F(kp_wendaojingchuqi) F(kp_wendaoyuan) F(kp_wendaozhong) F(kp_wulifangyu) \
  F(kp_wuligongji) F(kp_wulishuchu) F(kp_xian) F(kp_xiangfaanniu) F(kp_xiaodikuang) \
  F(kp_xiaojiahao) F(kp_xiaomengban) F(kp_xiayixianjie) F(kp_xingxing) F(kp_yixiakapaiweijihuo) \
  F(kp_zhandouli) F(kp_zhanlitisheng) F(kp_zhongqi) F(kp_zhuangbeidijiezhi) \
  F(kp_zhuangbeiditoukui) F(kp_zhuangbeidiwuqi) F(kp_zhuangbeidixianglian) F(kp_zhuangbeidixie) \
  F(kp_zhuangbeidiyifu) F(kp_zhujueka) F(kp_zikuang) F(kpsj_JT) F(kp_mingzidiban) \
  F(kp_mingzikuang) F(kp_zhanli)

namespace plorx::res {
// Several names form sets: jin, mu, shui, huo and tu each occur plain, with a final 1 and with da
// in front, as in kp_jin, kp_jin1 and kp_dajin. The chu, zhong, hou and yuan sets are less
// regular: kp_rushenchu and kp_rushenzhong lack the g that kp_rushenghou and kp_rushengyuan have,
// so pasting one stem onto the four endings would miss names.
RES_UI_CARD(RES_FRAME, RES_VALUE)
}
