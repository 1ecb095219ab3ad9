#pragma once

namespace plorx {

class QKMessage;

// Brings the fortune of the day to DivineData.
void addDivineRoutes(QKMessage& connection);
// The popup, MODULE_ZHANBU. The city owns its button, and asks for each new day's fortune.
void addDivine();

}  // namespace plorx
