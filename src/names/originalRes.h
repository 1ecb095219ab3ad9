/*
 * Makes constants for loose pictures, whose values carry a folder as well as the file name.
 */
#pragma once

#include "names/ResourceName.h"

// Loose pictures of progress bars and buttons.
#define RES_ORIGINAL_RES(F, V) \
  F(ty_loading2) F(qx_saodangcishutiao) F(ty_qiandaobaoxiangjindutiao) F(tytc_huadongtiao) \
  F(vip_jindutiao) F(zj_xiuliantiao) F(ty_huangseanniu) F(ty_huangseanniu1) F(xm_jindutiao2) \
  F(xm_jindutiao6) F(zj_linglitiao1) F(zj_linglitiao2) F(kp_anniu)

// F(vip_jindutiao) gives "layout/originalRes/vip_jindutiao.png". Other headers define this macro
// with other folders, hence the #undef below.
#define RES_HERE(name) RES_VALUE(name, "layout/originalRes/" #name ".png")

namespace plorx::res {
RES_ORIGINAL_RES(RES_HERE, RES_VALUE)
}
#undef RES_HERE
