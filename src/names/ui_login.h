/*
 * Declares a set of frame names in plorx::res by applying RES_FRAME to each entry of one list; V
 * has no entries here.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the login screen.
#define RES_UI_LOGIN(F, V) \
  F(dl_baomanzhuangtai) F(dl_changtong) F(dl_dengluxiala) F(dl_diquxuanzhedi) F(dl_fanmang) \
  F(dl_fuwuqidi) F(dl_gonggao) F(dl_jiugonggedenglu) F(dl_LOGO) F(dl_touxiang) \
  F(dl_wenzikuangbeij) F(dl_xixian) F(dl_yeqian) F(dl_yeqian1) F(dl_yiyouzhanghao) F(dl_zhuche) \
  F(dl_zuijindenglufuwuqidiandian)

namespace plorx::res {
RES_UI_LOGIN(RES_FRAME, RES_VALUE)
}
