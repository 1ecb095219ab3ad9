#pragma once

namespace plorx {

class QKMessage;

void addShopRoutes(QKMessage& connection);

}  // namespace plorx
