#pragma once

namespace plorx {

// Leaves the game server, forgets the player and starts again at the version check. Several reports
// of one logout (the settings' button, the store's SDK) count as one until the next login scene
// stands.
void logoutLogic();
// The next login scene stands.
void logoutDone();

}  // namespace plorx
