#pragma once

#include <string>

#include "tune/Sound.h"

namespace plorx::listen {

// As the client decodes it. Throws std::runtime_error when it cannot.
tune::Sound decoded(const std::string& path);

// How far the wave jumps from the end to the beginning, against the farthest that it goes in one
// sample near there: what goes round clicks above 1 or so.
double stepAtJoin(const tune::Sound& sound);

}  // namespace plorx::listen
