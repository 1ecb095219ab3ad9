#pragma once

namespace plorx {

class QKMessage;

void addProfileRoutes(QKMessage& connection);

}  // namespace plorx
