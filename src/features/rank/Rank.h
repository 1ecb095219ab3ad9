#pragma once

namespace plorx {

class QKMessage;

void addRankRoutes(QKMessage& connection);

}  // namespace plorx
