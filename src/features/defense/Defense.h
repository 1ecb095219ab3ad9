#pragma once

namespace plorx {

class QKMessage;

// Brings the answers of both city defences to their managers.
void addDefenseRoutes(QKMessage& connection);

}  // namespace plorx
