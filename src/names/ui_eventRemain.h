/*
 * Puts the event's names into plorx::res as bare tokens, including the numbered run whzd_0 to
 * whzd_11.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the remains event.
#define RES_UI_EVENT_REMAIN(F, V) \
  F(jinsekuangtihuise) F(whzd_0) F(whzd_1) F(whzd_10) F(whzd_11) F(whzd_2) F(whzd_3) F(whzd_4) \
  F(whzd_5) F(whzd_6) F(whzd_7) F(whzd_8) F(whzd_9) F(wh_baceng) F(wh_baihutouxiang) \
  F(wh_baihutouxianghui) F(wh_erceng) F(wh_fengexian) F(wh_jianying) F(wh_jianying1) \
  F(wh_jiesuanbeimian) F(wh_jiesuanguangxiao) F(wh_jiuceng) F(wh_jusemengban) \
  F(wh_kapaixuanzhong) F(wh_liuceng) F(wh_qiceng) F(wh_qinglong) F(wh_qinglonghui) F(wh_sanceng) \
  F(wh_shiceng) F(wh_siceng) F(wh_tongguanjiangli) F(wh_wohuangyiji) F(wh_wuceng) \
  F(wh_wupinxuanzhon) F(wh_xuanwu) F(wh_xuanwuhui) F(wh_xuanzheduiyou) F(wh_yiceng) F(wh_zhuque) \
  F(wh_zhuquehui) F(wh_dianjichongzhi) F(wh_weilingqu) F(wh_yitongguan) F(wh_jiandannandu) \
  F(wh_zhondengnandu) F(wh_kunnannandu) F(wh_kuangbaonandu) F(wh_emengnandu)

namespace plorx::res {
// The ten names ending in ceng, from wh_yiceng to wh_shiceng, carry words instead of digits, so a
// number has to be mapped to a name by hand. Four names also come with a hui ending, such as
// wh_xuanwu and wh_xuanwuhui.
RES_UI_EVENT_REMAIN(RES_FRAME, RES_VALUE)
}
