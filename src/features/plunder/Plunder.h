#pragma once

namespace plorx {

class QKMessage;

void addPlunderRoutes(QKMessage& connection);

}  // namespace plorx
