/*
 * Puts the cj_ names and ten card names ending in _cj into plorx::res.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of role creation.
#define RES_UI_CREATE_ROLE(F, V) \
  F(cj_daheidi) F(cj_fangxiangjiantou) F(cj_huozi1) F(cj_jinruyouxianniu) F(cj_jinzi) F(cj_muzi) \
  F(cj_nanxing) F(cj_nanxing1) F(cj_nanzhuyingzi) F(cj_nvxing) F(cj_nvxing1) F(cj_nvzhuyingzi) \
  F(cj_shaizi) F(cj_shuizi) F(cj_shurukuang) F(cj_tuzi) F(cj_xiaoheidi) F(cj_xiaoheidi1) \
  F(cj_xingbiedi) F(kp01_1_cj) F(kp01_2_cj) F(kp02_1_cj) F(kp02_2_cj) F(kp03_1_cj) F(kp03_2_cj) \
  F(kp04_1_cj) F(kp04_2_cj) F(kp05_1_cj) F(kp05_2_cj)

namespace plorx::res {
// The card names run from kp01 to kp05 with a zero in front, each with _1 and _2, so the third
// card's second frame is kp03_2_cj.
RES_UI_CREATE_ROLE(RES_FRAME, RES_VALUE)
}
