/*
 * Connects the bond features to the rest of the program in two independent steps. One routes three
 * kinds of answer to the singletons that keep their contents. The other registers three screens
 * with the module manager, each under a module id and a bar system.
 */
#include "features/bonds/Bonds.h"

#include "features/bonds/ElementConvertLayer.h"
#include "features/bonds/ElementData.h"
#include "features/bonds/NameBook.h"
#include "features/bonds/QingYiData.h"
#include "features/bonds/RosterLayer.h"
#include "features/bonds/YokeLayer.h"
#include "msgchange.pb.h"
#include "msgfriendship.pb.h"
#include "msgnamebook.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/Modules.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addBondsRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsChange>(
      msgType_Change, [](MsgAnsChange& answer) { ElementData::getInstance().setMsgAns(answer); });
  connection.addRoute<MsgAnsFriendship>(msgType_Friendship, [](MsgAnsFriendship& answer) {
    QingYiData::getInstance().setFriendshipMsgData(answer);
  });
  connection.addRoute<MsgAnsNameBook>(
      msgType_NameBook, [](MsgAnsNameBook& answer) { NameBook::getInstance().setMsgAns(answer); });
}

void addBonds() {
  ModulesManager& modules = ModulesManager::getInstance();
  modules.addBarSystem<ElementConvertLayer>(MODULE_WXZH, BarSystem::WUXING);
  modules.addBarSystem<RosterLayer>(MODULE_LIANGJIE, BarSystem::LIANG_JIE);
  // This screen needs a lock rule of its own: it is registered under MODULE_JB_LB, but whether it
  // is refused depends on MODULE_JB_QY. Its factory ignores the request.
  modules.addBarSystem(
      MODULE_JB_LB, BarSystem::RELATION, [](const ModuleRequest&) { return make<YokeLayer>(); },
      [] { return refuseLocked(MODULE_JB_QY); });
}

}  // namespace plorx
