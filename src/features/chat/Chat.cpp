#include "features/chat/Chat.h"

#include "features/chat/ChatScriptData.h"
#include "msgchat.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"

namespace plorx {

void startChatOverlays() {}

void addChatRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsChat>(
      msgType_Chat, [](MsgAnsChat& answer) { ChatScriptData::getInstance().setAnsMsg(answer); });
}

void openChatBar(Node&) {}

}  // namespace plorx
