/*
 * Makes constants for the battle backgrounds. The list is kept apart from its folder, so that
 * originalResFile.h can expand it with a different prefix.
 */
#pragma once

#include "names/ResourceName.h"

// Battle backgrounds.
#define RES_ORIGINAL_RES_BACKGROUND(F, V) \
  F(cj_001) F(cj_002) F(cj_003) F(cj_004) F(cj_005) F(cj_006) F(cj_007) F(cj_008) F(cj_009) \
  F(cj_010) F(cj_011) F(cj_012) F(cj_013) F(cj_014) F(cj_015) F(cj_016) F(cj_017) F(cj_018) \
  F(cj_019) F(cj_020) F(cj_021) F(cj_022) F(cj_023) F(cj_024) F(cj_025) F(cj_026) F(cj_027) \
  F(cj_028) F(cj_029) F(cj_030) F(cj_031) F(cj_032) F(swxq_beijing) F(pmxs_beijing) F(ts_bg01) \
  F(ts_bg02) F(ts_bg03) F(ts_bg04) F(ts_bg05) F(ts_bg06)

// cj_001 becomes "res/layout/originalRes/background/cj_001.png", with a longer prefix than the
// other picture lists use.
#define RES_HERE(name) RES_VALUE(name, "res/layout/originalRes/background/" #name ".png")

namespace plorx::res {
RES_ORIGINAL_RES_BACKGROUND(RES_HERE, RES_VALUE)
}
#undef RES_HERE
