#pragma once

namespace plorx::drive {

class Play;

// So many random steps on what is shown; the same ones for the same seed and the same way there. An
// error of the client is thrown on with the seed and the last steps.
void playMonkey(Play& play, int seed, int steps);

}  // namespace plorx::drive
