/*
 * Puts a single bare name into plorx::res through RES_FRAME.
 */
#pragma once

#include "names/ResourceName.h"

// The shared nine-slice frame.
#define RES_UI_COMMONSCALE9SPRITE(F, V) \
  F(pmxs_zhengzaizhiyuanmengban)

namespace plorx::res {
RES_UI_COMMONSCALE9SPRITE(RES_FRAME, RES_VALUE)
}
