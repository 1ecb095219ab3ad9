#pragma once

namespace plorx {

class QKMessage;

void addLotteryRoutes(QKMessage& connection);

}  // namespace plorx
