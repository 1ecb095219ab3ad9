#pragma once

namespace plorx::drive {

class Play;

// From wherever he is to the city with nothing over it, by taps alone: on what looks most like a
// way out, and on other things when that has not helped. Throws with the last taps when he is
// stuck.
void goHome(Play& play);

}  // namespace plorx::drive
