#pragma once

namespace plorx {

class QKMessage;

// Brings the runs of the remains event to EventRemainsData.
void addRemainsRoutes(QKMessage& connection);

}  // namespace plorx
