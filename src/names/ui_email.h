/*
 * Puts the ym_ names into plorx::res, two of them with their own paths.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the mail screen, and two loose pictures.
#define RES_UI_EMAIL(F, V) \
  V(ym_daoju, "layout/ui/commonResource/img_ty_lihe.png") \
  V(ym_daoju1, "layout/ui/email/img_yx_juanzhou.png") F(ym_deyoujian) F(ym_fajianren) \
  F(ym_fengexian) F(ym_fujian) F(ym_gonggao) F(ym_haoyouliebiao) F(ym_haoyouliebiaodi) \
  F(ym_haoyouxuanzhe) F(ym_haoyouxuanzhe1) F(ym_laizi) F(ym_liebiaodi) F(ym_NEW) \
  F(ym_shoujianren) F(ym_shoujianrendi) F(ym_shoujianrendi1) F(ym_xiexinanniu) F(ym_youxiang)

namespace plorx::res {
// These paths start at layout/ui/, without the res/ that the lottery's paths carry, and ym_daoju
// points into the commonResource folder rather than email.
RES_UI_EMAIL(RES_FRAME, RES_VALUE)
}
