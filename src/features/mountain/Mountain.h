#pragma once

namespace plorx {

class QKMessage;

// Brings the misty mountain's answers to MountainData, its coins to the resource bars, and the
// player back from its battles.
void addMountainRoutes(QKMessage& connection);
// The mountain, MODULE_PMXS, and its shop.
void addMountain();

}  // namespace plorx
