#pragma once

namespace plorx {

class QKMessage;

// Brings the answers of both city defences to their managers, and the player back from their
// battles.
void addDefenseRoutes(QKMessage& connection);
// The entry, MODULE_XZSWXQ, and the two defences behind it.
void addDefense();

}  // namespace plorx
