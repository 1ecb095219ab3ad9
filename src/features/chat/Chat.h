#pragma once

namespace plorx {

class Node;
class QKMessage;

// Brings chat lines and notices to ChatScriptData.
void addChatRoutes(QKMessage& connection);

// Adds a new chat bar to the screen.
void openChatBar(Node& parent);

}  // namespace plorx
