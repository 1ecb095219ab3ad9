#pragma once

#include <string>

#include "ui/TipsHelper.h"

namespace plorx {

// True, after a tip with the reason, when there is one: `if (refuseFor(whyNotSweep())) return;`
[[nodiscard]] inline bool refuseFor(const std::string& whyNot) {
  if (!whyNot.empty()) TipsHelper::createPopTipsView(whyNot);
  return !whyNot.empty();
}

}  // namespace plorx
