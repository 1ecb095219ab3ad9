#pragma once

#include <string>

namespace plorx {

class LevelData;

// Both end the running battle and lead to its mode: to the mode's screen, or to where the same
// battle can be begun again. Nothing when no battle runs.
void returnCB();
void replayCB();

// A dialog whose OK takes the way back of that stage's mode.
void tellAndReturn(const std::string& text, const LevelData& level);

}  // namespace plorx
