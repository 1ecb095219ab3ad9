#pragma once

namespace plorx {

// Leads through a loading scene into the battle that has just been prepared.
void loadFightScene();

}  // namespace plorx
