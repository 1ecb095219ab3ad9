/*
 * Adds four .jpg names and one frame to plorx::res, and brings in the cave names through its
 * include.
 */
#pragma once

#include "names/ResourceName.h"
#include "names/ui_cave.h"

// Frames of the caves, with their backgrounds.
#define RES_UI_BLESS_SPOT(F, V) \
  V(dtfd_beijing1_jpg, "dtfd_beijing1.jpg") V(dtfd_beijing2_jpg, "dtfd_beijing2.jpg") \
  V(dtfd_beijing3_jpg, "dtfd_beijing3.jpg") V(dtfd_beijing4_jpg, "dtfd_beijing4.jpg") \
  F(dtfd_lvanniu)

namespace plorx::res {
// dtfd_beijing1_jpg is not dtfd_beijin1, which comes from the cave list.
RES_UI_BLESS_SPOT(RES_FRAME, RES_VALUE)
}
