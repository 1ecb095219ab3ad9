#pragma once

#include "tables/ModuleId.h"

namespace plorx {

// The city, the guild, the lottery and the plunder contest.
constexpr bool sceneHasMarquee(int tag) {
  return tag == MODULE_MAIN_SCENE || tag == MODULE_FAIRYAU_SCENE_TAG || tag == MODULE_TJYC ||
         tag == MODULE_DBDH;
}

}  // namespace plorx
