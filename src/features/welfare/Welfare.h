#pragma once

namespace plorx {

class QKMessage;

void addWelfareRoutes(QKMessage& connection);

}  // namespace plorx
