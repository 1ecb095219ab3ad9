#pragma once

namespace plorx {

class QKMessage;

void addActivityRoutes(QKMessage& connection);
// MODULE_ACTIVITY, whose argument is the position of a tab; MODULE_DISCOUNTSHOP; MODULE_SC.
void addActivity();

}  // namespace plorx
