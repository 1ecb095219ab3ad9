#pragma once

namespace plorx {

class QKMessage;

// Brings the runs of the remains event to EventRemainsData, and the player back from its fights.
void addRemainsRoutes(QKMessage& connection);
// MODULE_WHYJ. With the string "selectCard" it goes on with the run that was last played.
void addRemains();

}  // namespace plorx
