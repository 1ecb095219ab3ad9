/*
 * Connects the welfare features to the rest of the game: message routes, the popup, the red point
 * and the requests behind it. The routes store each answer in its data object, whoever asked for
 * it, and hasWelfareTip later reads those objects.
 */
#include "features/welfare/Welfare.h"

#include "features/welfare/OnlineData.h"
#include "features/welfare/SevenLoginData.h"
#include "features/welfare/SignData.h"
#include "features/welfare/WelfareLayer.h"
#include "msgonline.pb.h"
#include "msgseven.pb.h"
#include "msgsign.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addWelfareRoutes(QKMessage& connection) {
  // The lambdas capture nothing and look up the data object when an answer arrives, so they hold
  // no reference to an earlier one.
  connection.addRoute<MsgAnsSign>(
      msgType_Sign, [](MsgAnsSign& answer) { SignData::getInstance().setMsgAns(answer); });
  connection.addRoute<MsgAnsOnline>(
      msgType_Online, [](MsgAnsOnline& answer) { OnlineData::getInstance().setAnsMsg(answer); });
  connection.addRoute<MsgAnsSeven>(
      msgType_Seven, [](MsgAnsSeven& answer) { SevenLoginData::getInstance().setAnsMsg(answer); });
}

void addWelfare() { ModulesManager::getInstance().addPopup<WelfareLayer>(MODULE_FL); }

bool hasWelfareTip() { return WelfareLayer::hasTip(); }

// No reply callbacks are given: the routes above store the answers, and the red points are read
// from there later.
void askForWelfareTips() {
  SignData::getInstance().msgReq(SignData::GET_INFO);
  SevenLoginData::getInstance().sendReq(SevenLoginData::GET_INFO);
  OnlineData::getInstance().sendReq(OnlineData::GET_ONLINE);
  OnlineData::getInstance().sendReq(OnlineData::GET_PEACH);
  SignData::getInstance().msgReq(SignData::GET_INFO);
}

}  // namespace plorx
