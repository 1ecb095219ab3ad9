#pragma once

namespace plorx {

class QKMessage;

void addVipRoutes(QKMessage& connection);
// MODULE_CC, and MODULE_CC_TQ, which opens it on the privileges.
void addVip();

}  // namespace plorx
