/*
 * Puts swxq_ names into plorx::res as bare tokens.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the city defence.
#define RES_UI_EVENT_DEFENSE(F, V) \
  F(swxq_gaoguangfengexian) F(swxq_hujiangmen) F(swxq_jianzhutubiao) F(swxq_jianzhutubiaohui) \
  F(swxq_jiugonggexiaodi) F(swxq_renjunmen) F(swxq_shouweixiqi) F(swxq_xianchenmen) \
  F(swxq_xiaohaotili)

namespace plorx::res {
// The prefix is not confined to this list: swxq_1 to swxq_5 come from the battle screen's list.
RES_UI_EVENT_DEFENSE(RES_FRAME, RES_VALUE)
}
