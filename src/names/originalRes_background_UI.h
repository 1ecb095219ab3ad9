/*
 * Makes constants of two kinds from one list: F entries are loose files with a folder, V entries
 * are bare frame names. Code using them must not expect a folder in each value.
 */
#pragma once

#include "names/ResourceName.h"

// Screen backgrounds, and the frames of the six exploration maps.
#define RES_ORIGINAL_RES_BACKGROUND_UI(F, V) \
  F(cj_beijingtu) F(db_ditudadi) F(dl_beijingtu) F(kp_quanbeij) F(tjyc_01) F(tjyc_02) F(tjyc_03) \
  F(tjyc_04) F(ty_dabeijing2) F(ty_dabeijing3) F(wh_ditu) F(zj_rukoutubiaobeijin) F(swxq_daditu) \
  F(dtfd_beijing1) F(dtfd_beijing2) F(dtfd_beijing3) F(dtfd_beijing4) F(xm_beijingtu) \
  F(qx_beijing) F(ty_beijing3) F(ts_beijing) F(lgs_beijing) F(cbg_beijing) F(xm_beijing) \
  F(xm_yun) V(ts_01, "img_ts_ditu_1.png") V(ts_02, "img_ts_ditu_2.png") \
  V(ts_03, "img_ts_ditu_3.png") V(ts_04, "img_ts_ditu_4.png") V(ts_05, "img_ts_ditu_5.png") \
  V(ts_06, "img_ts_ditu_6.png") F(ty_loadingbeijign1) F(ty_loadingbeijign2) F(ty_loadingbeijign3) \
  F(ty_changjingmengban)

#define RES_HERE(name) RES_VALUE(name, "originalRes/background_UI/" #name ".png")

namespace plorx::res {
// dl_beijingtu becomes "originalRes/background_UI/dl_beijingtu.png", but ts_01 stays
// "img_ts_ditu_1.png".
RES_ORIGINAL_RES_BACKGROUND_UI(RES_HERE, RES_VALUE)
}
#undef RES_HERE
