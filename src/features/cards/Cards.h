#pragma once

namespace plorx {

class QKMessage;

void addCardsRoutes(QKMessage& connection);

}  // namespace plorx
