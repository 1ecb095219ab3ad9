#pragma once

namespace plorx {

class QKMessage;

void addArenaRoutes(QKMessage& connection);
// MODULE_LGS and its shop, MODULE_SDMD.
void addArena();

}  // namespace plorx
