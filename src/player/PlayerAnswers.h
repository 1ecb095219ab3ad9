#pragma once

namespace plorx {

class QKMessage;

// Brings answers about bag, equipment, cards, stages and formations to who keeps them.
void addPlayerRoutes(QKMessage& connection);

}  // namespace plorx
