/*
 * Puts the dtfd_ names into plorx::res; the bless spot list includes this header, so its users see
 * these names too.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the caves.
#define RES_UI_CAVE(F, V) \
  F(dtfd_anniuer) F(dtfd_anniuer1) F(dtfd_anniuyi) F(dtfd_anniuyi1) F(dtfd_biaoti1) \
  F(dtfd_biaoti2) F(dtfd_changjingkuang1) F(dtfd_changjingkuang2) F(dtfd_diban) F(dtfd_diren) \
  F(dtfd_diwen) F(dtfd_diwenkuang) F(dtfd_gaoguang) F(dtfd_huidiban) F(dtfd_jinguangdongtian1) \
  F(dtfd_jinguangdongtian2) F(dtfd_jinguangdongtian3) F(dtfd_jinguangdongtian4) \
  F(dtfd_jinguangfudi1) F(dtfd_jinguangfudi2) F(dtfd_jinguangfudi3) F(dtfd_jinguangfudi4) \
  F(dtfd_jucaidongtian1) F(dtfd_jucaidongtian2) F(dtfd_jucaidongtian3) F(dtfd_jucaidongtian4) \
  F(dtfd_jucaifudi1) F(dtfd_jucaifudi2) F(dtfd_jucaifudi3) F(dtfd_jucaifudi4) F(dtfd_kong) \
  F(dtfd_kuang1) F(dtfd_kuang2) F(dtfd_lingbaoling) F(dtfd_lueduo) F(dtfd_shouwei) \
  F(dtfd_shuaxin) F(dtfd_tiangongdongtian1) F(dtfd_tiangongdongtian2) F(dtfd_tiangongdongtian3) \
  F(dtfd_tiangongdongtian4) F(dtfd_tiangongfudi1) F(dtfd_tiangongfudi2) F(dtfd_tiangongfudi3) \
  F(dtfd_tiangongfudi4) F(dtfd_wenzikuang) F(dtfd_wupin) F(dtfd_zhanlipin) F(dtfd_beijin1) \
  F(dtfd_beijin2) F(dtfd_beijin3) F(dtfd_kaicai) F(dtfd_shuangbei) F(dtfd_huianniu)

namespace plorx::res {
// Twenty-four entries form a grid: jinguang, jucai and tiangong, each with dongtian and fudi, each
// numbered 1 to 4, as in dtfd_jucaifudi3. A new kind needs eight entries to fill the same grid.
RES_UI_CAVE(RES_FRAME, RES_VALUE)
}
