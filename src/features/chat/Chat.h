#pragma once

namespace plorx {

class QKMessage;

// Brings chat lines and notices to ChatScriptData.
void addChatRoutes(QKMessage& connection);

}  // namespace plorx
