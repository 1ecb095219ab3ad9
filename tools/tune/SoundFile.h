#pragma once

#include <string>

#include "tune/Sound.h"

namespace plorx::tune {

// In the format that the name says, .wav or .mp3. Throws std::runtime_error if it cannot be
// written, or if nothing is to be heard.
void write(const Sound& sound, const std::string& path);

}  // namespace plorx::tune
