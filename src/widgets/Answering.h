#pragma once

#include <map>

#include "widgets/Screen.h"

namespace plorx {

// For a screen that answers some refusals in its own way. All others take the usual one.
//
//   onAnswer(ok, answering({{errorcodes::ERROR_WORLD_EARTH_LESS, [] { showWays(kEarth); }}}))
Refused answering(std::map<int, View::Call> own, Refused others = CCMessageBoxForErrno);

}  // namespace plorx
