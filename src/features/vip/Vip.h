#pragma once

namespace plorx {

class QKMessage;

void addVipRoutes(QKMessage& connection);

}  // namespace plorx
