#pragma once

#include <string_view>

#include "runtime/Texts.h"
#include "ui/TipsHelper.h"

namespace plorx {

// A word in passing, by the name of its text.
inline void tell(std::string_view name) { TipsHelper::createPopTipsView(txt(name)); }

}  // namespace plorx
