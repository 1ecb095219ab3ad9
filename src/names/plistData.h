/*
 * Turns four file paths under plistData/ into names in plorx::res.
 */
#pragma once

#include "names/ResourceName.h"

// Data files of the battle.
#define RES_PLIST_DATA(F, V) \
  V(anamposition_plist, "plistData/anamposition.plist") \
  V(tianjiyuchang_plist, "plistData/tianjiyuchang.plist") \
  V(configuration_plist, "plistData/configuration.plist") \
  V(qk_instance_dat, "plistData/qk_instance.dat")

namespace plorx::res {
// No entry uses F, yet RES_FRAME must still be passed, because the list macro takes two arguments.
RES_PLIST_DATA(RES_FRAME, RES_VALUE)
}
