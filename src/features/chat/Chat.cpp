/*
 * Joins the chat to the rest of the game: it starts the overlays, routes chat answers into
 * ChatScriptData, registers the history as a panel and opens the chat bar over a screen. Other
 * pages reach the marquee through holdNotices.
 */
#include "features/chat/Chat.h"

#include "features/chat/BroadcastManager.h"
#include "features/chat/ChatDanMuLayer.h"
#include "features/chat/ChatLayer.h"
#include "features/chat/ChatModelLayer.h"
#include "msgchat.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

// May be called again and again, as both calls keep what already runs.
void startChatOverlays() {
  BroadcastManager::getInstance().startBroadcast();
  ChatDanMuLayer::create();
}

void addChatRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsChat>(
      msgType_Chat, [](MsgAnsChat& answer) { ChatScriptData::getInstance().setAnsMsg(answer); });
}

void addChat() {
  ModulesManager::getInstance().addPanel(MODULE_LT, MODULE_ZORDER_NORMAL_LAYER,
                                         [](const ModuleRequest&) { return make<ChatLayer>(); });
}

void openChatBar(Node& parent) {
  const auto bar = make<ChatModelLayer>();
  parent.addChild(bar, WindowsManager::getMaxZOrder(parent) + 1);
  // Though it takes every touch, the scene stays in sight.
  for (const View& part : {bar->ui, bar->ui["layer_mask"]}) {
    // Comes after addChild because the marquee forgets covers that are not on stage at its next
    // tick.
    BroadcastManager::getInstance().goOnOver(part.node());
  }
}

void holdNotices(const Node& page) { BroadcastManager::getInstance().waitAnewFor(page); }

}  // namespace plorx
