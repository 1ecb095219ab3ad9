#pragma once

namespace plorx {

class QKMessage;

// Brings answers about the guild to who keeps them, and its contribution into the resource bar.
void addFairyauRoutes(QKMessage& connection);

}  // namespace plorx
