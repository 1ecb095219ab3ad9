/*
 * Makes constants for the JPEG map pictures. They are V entries with whole paths, since F would
 * add ".png".
 */
#pragma once

#include "names/ResourceName.h"

// Pictures of the exploration maps.
#define RES_ORIGINAL_RES_EXPLORE_ICON(F, V) \
  V(ts_01_jpg, "originalRes/exploreIcon/ts_01.jpg") \
  V(ts_02_jpg, "originalRes/exploreIcon/ts_02.jpg") \
  V(ts_03_jpg, "originalRes/exploreIcon/ts_03.jpg") \
  V(ts_04_jpg, "originalRes/exploreIcon/ts_04.jpg") \
  V(ts_05_jpg, "originalRes/exploreIcon/ts_05.jpg") \
  V(ts_06_jpg, "originalRes/exploreIcon/ts_06.jpg")

namespace plorx::res {
// The ending _jpg keeps ts_01_jpg apart from ts_01, a map frame in the same namespace.
RES_ORIGINAL_RES_EXPLORE_ICON(RES_FRAME, RES_VALUE)
}
