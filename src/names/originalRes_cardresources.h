/*
 * Makes constants for the figures and card pictures, all in one folder. The two groups do not
 * match one to one and their numbers have gaps: kpjm_kp25 has no kp25_lh beside it, and neither
 * group has a 15 or a 20. A name built from a number may therefore have no picture.
 */
#pragma once

#include "names/ResourceName.h"

// Whole figures (_lh) and card pictures (kpjm_).
#define RES_ORIGINAL_RES_CARDRESOURCES(F, V) \
  F(kp01_1_lh) F(kp01_2_lh) F(kp02_1_lh) F(kp02_2_lh) F(kp03_1_lh) F(kp03_2_lh) F(kp04_1_lh) \
  F(kp04_2_lh) F(kp05_1_lh) F(kp05_2_lh) F(kp10_lh) F(kp11_lh) F(kp12_lh) F(kp13_lh) F(kp14_lh) \
  F(kp16_lh) F(kp17_lh) F(kp18_lh) F(kp19_lh) F(kp1_lh) F(kp21_lh) F(kp22_lh) F(kp23_lh) \
  F(kp24_lh) F(kp2_lh) F(kp34_lh) F(kp37_lh) F(kp4_lh) F(kp6_lh) F(kp7_lh) F(kp8_lh) F(kp9_lh) \
  F(kpjm_kp01_1) F(kpjm_kp01_2) F(kpjm_kp02_1) F(kpjm_kp02_2) F(kpjm_kp03_1) F(kpjm_kp03_2) \
  F(kpjm_kp04_1) F(kpjm_kp04_2) F(kpjm_kp05_1) F(kpjm_kp05_2) F(kpjm_kp1) F(kpjm_kp10) \
  F(kpjm_kp11) F(kpjm_kp12) F(kpjm_kp13) F(kpjm_kp14) F(kpjm_kp16) F(kpjm_kp17) F(kpjm_kp18) \
  F(kpjm_kp19) F(kpjm_kp2) F(kpjm_kp21) F(kpjm_kp22) F(kpjm_kp23) F(kpjm_kp24) F(kpjm_kp25) \
  F(kpjm_kp26) F(kpjm_kp28) F(kpjm_kp29) F(kpjm_kp30) F(kpjm_kp31) F(kpjm_kp3) F(kpjm_kp32) \
  F(kpjm_kp33) F(kpjm_kp34) F(kpjm_kp35) F(kpjm_kp36) F(kpjm_kp37) F(kpjm_kp38) F(kpjm_kp4) \
  F(kpjm_kp39) F(kpjm_kp40) F(kpjm_kp41) F(kpjm_kp42) F(kpjm_kp43) F(kpjm_kp44) F(kpjm_kp45) \
  F(kpjm_kp6) F(kpjm_kp7) F(kpjm_kp8) F(kpjm_kp9)

// kp10_lh becomes "originalRes/cardresources/kp10_lh.png".
#define RES_HERE(name) RES_VALUE(name, "originalRes/cardresources/" #name ".png")

namespace plorx::res {
RES_ORIGINAL_RES_CARDRESOURCES(RES_HERE, RES_VALUE)
}
#undef RES_HERE
