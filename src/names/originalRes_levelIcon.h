/*
 * Makes constants for the 32 stage icons. Numbers have three digits with leading zeros, so stage
 * icon 7 is gqxz_007 and goes with cj_007.
 */
#pragma once

#include "names/ResourceName.h"

// Stage icons; each goes with the battle background of the same number.
#define RES_ORIGINAL_RES_LEVEL_ICON(F, V) \
  F(gqxz_001) F(gqxz_002) F(gqxz_003) F(gqxz_004) F(gqxz_005) F(gqxz_006) F(gqxz_007) F(gqxz_008) \
  F(gqxz_009) F(gqxz_010) F(gqxz_011) F(gqxz_012) F(gqxz_013) F(gqxz_014) F(gqxz_015) F(gqxz_016) \
  F(gqxz_017) F(gqxz_018) F(gqxz_019) F(gqxz_020) F(gqxz_021) F(gqxz_022) F(gqxz_023) F(gqxz_024) \
  F(gqxz_025) F(gqxz_026) F(gqxz_027) F(gqxz_028) F(gqxz_029) F(gqxz_030) F(gqxz_031) F(gqxz_032)

// gqxz_007 becomes "originalRes/levelIcon/gqxz_007.png".
#define RES_HERE(name) RES_VALUE(name, "originalRes/levelIcon/" #name ".png")

namespace plorx::res {
RES_ORIGINAL_RES_LEVEL_ICON(RES_HERE, RES_VALUE)
}
#undef RES_HERE
