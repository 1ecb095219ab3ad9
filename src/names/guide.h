/*
 * Makes a constant for each tutorial frame: xs_tanhao becomes "xs_tanhao.png".
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the tutorial.
#define RES_GUIDE(F, V) \
  F(xs_diban) F(xs_dikuang) F(xs_diwen) F(xs_guangxiao) F(xs_jiesuojiangli) F(xs_jijiangkaiqi) \
  F(xs_shanguang) F(xs_tanhao) F(xs_tishikuang) F(xs_tiyangonneng) F(xs_xingxing) F(xs_xinjiesuo) \
  F(xs_xinxikuang)

namespace plorx::res {
RES_GUIDE(RES_FRAME, RES_VALUE)
}
