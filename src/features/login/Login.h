#pragma once

namespace plorx {

// The way from the login screen into the game, and the developers' order screen.
void addLogin();

}  // namespace plorx
