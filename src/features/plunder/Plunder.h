#pragma once

namespace plorx {

class QKMessage;

void addPlunderRoutes(QKMessage& connection);
// MODULE_DBDH.
void addPlunder();

}  // namespace plorx
