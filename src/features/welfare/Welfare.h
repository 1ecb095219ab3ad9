#pragma once

namespace plorx {

class QKMessage;

void addWelfareRoutes(QKMessage& connection);
void addWelfare();

// A tab has its red point, and so has what leads there.
bool hasWelfareTip();
// The city asks for it on arrival and with each new day.
void askForWelfareTips();

}  // namespace plorx
