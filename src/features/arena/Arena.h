#pragma once

namespace plorx {

class QKMessage;

void addArenaRoutes(QKMessage& connection);

}  // namespace plorx
