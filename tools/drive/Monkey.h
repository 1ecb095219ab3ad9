#pragma once

#include <functional>

namespace plorx::drive {

class Play;

struct Antics {
  // Refusals, lost requests, late answers and jumps of the clock. Only such a walk is long enough
  // to learn which controls are new, and to see battles to their end.
  bool troubles = true;
  std::function<bool()> enough;  // asked after each step
};

// So many random steps on what is shown; the same ones for the same seed and the same way there. An
// error of the client is thrown on with the seed and the last steps.
void playMonkey(Play& play, int seed, int steps, const Antics& antics = {});

}  // namespace plorx::drive
