#pragma once

namespace plorx {

class QKMessage;

void addWelfareRoutes(QKMessage& connection);
void addWelfare();

}  // namespace plorx
