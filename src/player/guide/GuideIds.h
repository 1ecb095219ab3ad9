/*
 * Names the tip guides by the modules they show and tells them from forced guides by number alone.
 * GuideData::report relies on that split to choose its operation.
 */
#pragma once

#include "tables/ForceType.h"
#include "tables/ModuleId.h"

namespace plorx {

// A tip guide has the id of the module that it shows.
inline constexpr int tipGuideId_juqing_rewu = MODULE_RW_JQ;
inline constexpr int tipGuideId_fulucelue = MODULE_ZD_FLCL;
inline constexpr int tipGuideId_jiasu = MODULE_ZD_SPEED;
inline constexpr int tipGuideId_qianghua = MODULE_ZL_HC;
inline constexpr int tipGuideId_saodang = MODULE_QXZL_SD;
inline constexpr int tipGuideId_skill = MODULE_KP_JN;
inline constexpr int tipGuideId_xianjie = MODULE_KP_SJ;
inline constexpr int tipGuideId_wuxingpeiyang = MODULE_KP_PY;
inline constexpr int tipGuideId_wuxing = MODULE_WXZH;
inline constexpr int tipGuideId_explor = MODULE_TS;
inline constexpr int tipGuideId_dalyTask = MODULE_RW_MR;
inline constexpr int tipGuideId_mk_upLevel = MODULE_CBG_SJ;
inline constexpr int tipGuideId_arena = MODULE_LGS;
inline constexpr int tipGuideId_paihangbang = MODULE_PHB;
inline constexpr int tipGuideId_jinjie = MODULE_ZL_QH;
inline constexpr int tipGuideId_jilian = MODULE_ZL_JL;
inline constexpr int tipGuideId_xm = MODULE_XM;
inline constexpr int tipGuideId_evnetDefence = MODULE_SWXQ;
inline constexpr int tipGuideId_duobao = MODULE_DBDH;
inline constexpr int tipGuideId_dtfd = MODULE_DTFD;
inline constexpr int tipGuideId_pmxs = MODULE_PMXS;
inline constexpr int tipGuideId_nvwa = MODULE_WHYJ;

// 100 is still a forced guide and 101 is a tip. A module used as a tip guide therefore needs an id
// above 100, or its end would be reported as FinishForce. Zero and negative ids count as forced
// here, and reqGuide then rejects them.
constexpr bool isTipGuide(int guide) { return guide > 100; }

// The treasure that the treasure guides are about.
inline constexpr int GUIDETRUMP_ID = 40031;

}  // namespace plorx
