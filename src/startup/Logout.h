#pragma once

namespace plorx {

// Leaves the game server, forgets the player and starts again at the version check. Several reports
// of one logout (the settings' button, the store's SDK) count as one until the next login scene
// stands.
void logoutLogic();
// Starts again at the version check, too, but forgets no device: the guest stays who he is.
void startAnew();
// The next login scene stands.
void logoutDone();

}  // namespace plorx
