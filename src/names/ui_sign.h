/*
 * Declares the qd_ frame names in plorx::res from one list. The months stand in text order, 1, 10,
 * 11, 12, 2, so an entry's position isn't its month.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the sign-in calendar.
#define RES_UI_SIGN(F, V) \
  F(qd_benyueqiandao) F(qd_buqianrenwu) F(qd_cishu) F(qd_jinriqiandao) F(qd_kebuqian) \
  F(qd_month1) F(qd_month10) F(qd_month11) F(qd_month12) F(qd_month2) F(qd_month3) F(qd_month4) \
  F(qd_month5) F(qd_month6) F(qd_month7) F(qd_month8) F(qd_month9) F(qd_month_title) \
  F(qd_qiandao) F(qd_xiaotanchuangdi) F(qd_xiaotanchuangfengexian) F(qd_xiaotanchuanggaoguang) \
  F(qd_yileijiqiandao) F(qd_mianfeibuqian) F(qd_qiandaocishudiban)

namespace plorx::res {
RES_UI_SIGN(RES_FRAME, RES_VALUE)
}
