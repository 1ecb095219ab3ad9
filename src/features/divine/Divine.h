#pragma once

namespace plorx {

class QKMessage;

// Brings the fortune of the day to DivineData.
void addDivineRoutes(QKMessage& connection);

}  // namespace plorx
