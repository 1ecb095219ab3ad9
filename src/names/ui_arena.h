/*
 * Puts the lgs_ names into plorx::res through RES_FRAME alone, with no explicit file strings.
 */
#pragma once

#include "names/ResourceName.h"

// Frames of the arena.
#define RES_UI_ARENA(F, V) \
  F(lgs_baizi) F(lgs_benzhoupaiming) F(lgs_biwujilu) F(lgs_dangqianpaiming) F(lgs_luxianganniu) \
  F(lgs_lv) F(lgs_meirijianli) F(lgs_meizhoujianli) F(lgs_paihangbang) F(lgs_paiming) \
  F(lgs_paimingbang) F(lgs_paimingbang1) F(lgs_paimingjiangli) F(lgs_rongyuzhi) \
  F(lgs_shandianmidian) F(lgs_shengzi) F(lgs_tiaozhengzhenrong) F(lgs_zhandoujilu) \
  F(lgs_zhandoujiludi) F(lgs_zhandoujiludi1)

namespace plorx::res {
// lgs_paimingbang and lgs_paimingbang1 are separate entries, as are lgs_zhandoujiludi and
// lgs_zhandoujiludi1.
RES_UI_ARENA(RES_FRAME, RES_VALUE)
}
