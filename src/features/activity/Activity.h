#pragma once

namespace plorx {

class QKMessage;

void addActivityRoutes(QKMessage& connection);

}  // namespace plorx
