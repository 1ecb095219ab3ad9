/*
 * Puts shared names into plorx::res in two ways: F entries hand over only the name, while V
 * entries tie a name to a file string that can differ from it. Several V entries point at the same
 * picture, so the same image can be reached by a descriptive name or by a number.
 */
#pragma once

#include "names/ResourceName.h"

// Frames that screens of every kind share: card heads, jobs, elements, marks, tabs.
#define RES_UI_COMMON_RESOURCE1(F, V) \
  V(dawupinkuang, "img_dawupinkuang.png") F(common_waitingPoint) \
  V(daojuxuanzhe, "img9_ty_xuanzhonkuang.png") F(db_zhandoujilu) F(db_zhushouanniu) \
  F(dl_duihuashurukuang) F(hy_shoujianren) F(hy_shurunichengkuang) F(kp_fagong) \
  V(kp_fagong_n, "img_ty_zhiye_2.png") F(kp_fangyu) V(kp_fangyu_n, "img_ty_zhiye_3.png") \
  F(kp_kongzhi) V(kp_kongzhi_n, "img_ty_zhiye_5.png") F(kp_renwuchangdi) F(kp_wugong) \
  V(kp_wugong_n, "img_ty_zhiye_1.png") F(kp_zhiliao) V(kp_zhiliao_n, "img_ty_zhiye_4.png") \
  V(kp_baiSeKuang_n, "ty_jintouxiangkuang.png") V(kp_lvSeKuang_n, "ty_lvtouxiangkuang.png") \
  V(kp_lanSeKuang_n, "ty_lantouxiangkuang.png") V(kp_ziSeKuang_n, "ty_zitouxiangkuang.png") \
  V(kp_chengSeKuang_n, "ty_chengtouxiangkuang.png") F(ph_dqfsdy) F(qd_huawen) F(qx_houpai) \
  F(qx_qianpai) F(qx_xialjiantou) F(qx_xuanzhekuang) F(qx_xuanzhong) F(qx_zhongpai) \
  F(suipianxuanzhong) F(ty_50bantoukuang) F(ty_65bantoukuang) F(ty_baisekuang) F(ty_bantoukuang) \
  F(ty_biaotilan) F(ty_biaotimengban) F(ty_chakantequananniu) F(ty_changlvsemengban) \
  F(ty_changyeqian) F(ty_changyeqian1) F(ty_chazhaoanniu) F(ty_chongzhitubiao) F(ty_chushou) \
  F(ty_dagou) F(ty_daguanbi) F(ty_dahuangseanniu) F(ty_daibiankuang) F(ty_dakuang) \
  F(ty_yijikuang) F(ty_erjikuang) F(ty_sanjikuang) F(ty_sijikuang) F(ty_wujikuang) \
  F(ty_renwutouxiangkuang) F(ty_jinsekuang) V(ty_jin_n, "img_shuxing_1.png") \
  V(ty_mu_n, "img_shuxing_2.png") V(ty_shui_n, "img_shuxing_3.png") \
  V(ty_huo_n, "img_shuxing_4.png") V(ty_tu_n, "img_shuxing_5.png") F(kp_kejihuo_n) \
  V(ty_zhanwei_1, "img_ty_zhanwei_1.png") V(ty_zhanwei_2, "img_ty_zhanwei_2.png") \
  V(ty_zhanwei_3, "img_ty_zhanwei_3.png") V(ty_zhiye_1, "img_ty_zhiye_1.png") \
  V(ty_zhiye_2, "img_ty_zhiye_2.png") V(ty_zhiye_3, "img_ty_zhiye_3.png") \
  V(ty_zhiye_4, "img_ty_zhiye_4.png") V(ty_zhiye_5, "img_ty_zhiye_5.png") \
  V(shuxing_1, "img_shuxing_1.png") V(shuxing_2, "img_shuxing_2.png") \
  V(shuxing_3, "img_shuxing_3.png") V(shuxing_4, "img_shuxing_4.png") \
  V(shuxing_5, "img_shuxing_5.png") F(ty_xiaoheisetanchuang) F(ty_xiaotanchuang3) \
  F(ty_quedinggou) F(qx_jijiangcanzhan) F(ty_suipianheidi) F(ty_xiaowenhao) \
  F(ty_shouchongjianglianniu)

namespace plorx::res {
// The numbers in the strings are fixed pairings, not list order: kp_wugong_n is
// img_ty_zhiye_1.png, kp_fagong_n 2, kp_fangyu_n 3, kp_zhiliao_n 4 and kp_kongzhi_n 5, the same
// files as ty_zhiye_1 to ty_zhiye_5. Likewise ty_jin_n, ty_mu_n, ty_shui_n, ty_huo_n and ty_tu_n
// match shuxing_1 to shuxing_5. Change both names of a pair together or they drift apart. The _n
// ending marks a separate entry: kp_fagong and kp_fagong_n are not interchangeable.
RES_UI_COMMON_RESOURCE1(RES_FRAME, RES_VALUE)
}
