#pragma once

#include <optional>
#include <string_view>

#include "ui/View.h"

namespace plorx {

// Adds a layout that plays its whole timeline once and then goes. With `seconds` it takes just that
// long: the battle says how long its shows last.
View playOnce(const View& parent, std::string_view layout, std::optional<double> seconds = {});

}  // namespace plorx
