#pragma once

namespace plorx {

class QKMessage;

void addIncomeRoutes(QKMessage& connection);

}  // namespace plorx
