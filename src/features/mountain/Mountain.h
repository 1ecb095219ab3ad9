#pragma once

namespace plorx {

class QKMessage;

// Brings the misty mountain's answers to MountainData, and its coins to the resource bars.
void addMountainRoutes(QKMessage& connection);

}  // namespace plorx
