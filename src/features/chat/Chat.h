#pragma once

namespace plorx {

class Node;
class QKMessage;

// The marquee and the drifting comments, which stay over every scene. Each city calls it.
void startChatOverlays();

// Brings chat lines and notices to ChatScriptData.
void addChatRoutes(QKMessage& connection);
void addChat();

// Adds a new chat bar to the screen.
void openChatBar(Node& parent);

// For a page that shows something new without opening again: notices stay away from it once more.
void holdNotices(const Node& page);

}  // namespace plorx
