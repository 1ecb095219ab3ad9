#pragma once

namespace plorx {

class QKMessage;

void addTaskRoutes(QKMessage& connection);

}  // namespace plorx
