#pragma once

namespace plorx {

// Replaces the running scene by the battle that has just been prepared.
void loadFightScene();

}  // namespace plorx
