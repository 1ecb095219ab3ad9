#pragma once

#include <functional>

namespace plorx::drive {

class Play;

struct Antics {
  bool troubles = true;     // refusals, lost requests, late answers and jumps of the clock
  bool patient = troubles;  // prefers controls that are new to him, and sees battles to their end
  std::function<bool()> enough;  // asked after each step
};

struct Battles {
  int entered = 0, hastened = 0;
};

// So many random steps on what is shown; the same ones for the same seed and the same way there. An
// error of the client is thrown on with the seed and the last steps.
Battles playMonkey(Play& play, int seed, int steps, const Antics& antics = {});

}  // namespace plorx::drive
