#pragma once

#include <optional>

#include "tune/Score.h"
#include "tune/Sound.h"

namespace plorx::tune {

// The piece as the instruments play it, or one of its voices, before its loudness is set. In one
// that goes round the last notes ring over the beginning; they have to end within ten seconds.
Sound played(const Score& score, std::optional<size_t> only = {});

}  // namespace plorx::tune
