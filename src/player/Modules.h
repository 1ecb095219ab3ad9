#pragma once

#include <string>

namespace plorx {

// Whether the player's team level opens a screen or function.
bool isModuleOpen(int module_id);
// By the level alone, whether or not this version has it.
bool isLevelReached(int module_id);
// 0 and "" for an id without a row.
int getModuleOpenLevel(int module_id);
std::string getModuleLockDescription(int module_id);
std::string getModuleName(int module_id);

// True, after a tip with its lock text, for what is not open: `if (refuseLocked(id)) return;`
[[nodiscard]] bool refuseLocked(int module_id);
// The same by the level alone, with a tip that names it.
[[nodiscard]] bool refuseBelowLevel(int module_id);

}  // namespace plorx
