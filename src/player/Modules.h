#pragma once

namespace plorx {

// Whether the player's team level opens a screen or function.
bool isModuleOpen(int module_id);

}  // namespace plorx
