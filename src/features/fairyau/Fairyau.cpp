/*
 * Connects the guild's features with the rest of the game. It sends the server's answers to the
 * singletons that keep them, registers the guild's scene and the contribution in the resource bar,
 * and offers other features plain functions, so that they need not know the guild's views or
 * GuajiMgr.
 */
#include "features/fairyau/Fairyau.h"

#include "features/fairyau/copy/FairyauCopyLayerEx.h"
#include "features/fairyau/copy/SpoilsPopups.h"
#include "features/fairyau/FairyauAuctionData.h"
#include "features/fairyau/FairyauCastleData.h"
#include "features/fairyau/FairyauCopyData.h"
#include "features/fairyau/FairyauData.h"
#include "features/fairyau/FairyauScene.h"
#include "features/fairyau/FairyauTaskData.h"
#include "features/fairyau/territory/CastleFight.h"
#include "features/fairyau/territory/GuajiMgr.h"
#include "msgcastle.pb.h"
#include "msgfairyau.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/WhyNot.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {

// Each message type has one keeper, which merges the answer into what it holds. It has to run
// again for a new connection, since both the routes and the bar's source go with the old one.
void addFairyauRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsFairyau>(msgType_Fairyau, [](MsgAnsFairyau& answer) {
    FairyauData::getInstance().setNewMsgAns(answer);
  });
  connection.addRoute<MsgAnsFairyauTask>(msgType_FairyauTask, [](MsgAnsFairyauTask& answer) {
    FairyauTaskData::getInstance().setMsgTaskAns(answer);
  });
  connection.addRoute<MsgAnsFairyauCopy>(msgType_FairyauCopy, [](MsgAnsFairyauCopy& answer) {
    FairyauCopyData::getInstance().setMsgCopyAns(answer);
  });
  connection.addRoute<MsgAnsAuction>(msgType_FairyauAuction, [](MsgAnsAuction& answer) {
    FairyauAuctionData::getInstance().setMsgAuctionAns(answer);
  });
  connection.addRoute<MsgAnsCastle>(msgType_FairyauCastle, [](MsgAnsCastle& answer) {
    FairyauCastleData::getInstance().setMsgCastleAns(answer);
  });
  provideCastleRoads();

  // A logout forgets the bar's sources together with the connection.
  CommonBar::Source contribution;
  // Reads the contribution when the bar asks for it, so the bar doesn't keep the number from the
  // time of registering.
  contribution.count = [] { return BarCount{FairyauData::getInstance().guild().my_devote(), {}}; };
  CommonBar::getInstance().provide(BAR_GONGXIAN, std::move(contribution));
}

void addFairyau() {
  ModulesManager::getInstance().addScene(
      MODULE_XM, [](const ModuleRequest& request) { return make<FairyauScene>(request.first(0)); });
}

void askToEnterGuild(const Owner& asker, std::function<void()> enter) {
  // whyNotEnter is asked only after the answer to GET_INFO, so it judges by fresh data. When
  // refuseFor turns the player away, `enter` is dropped. It is moved into the closure because the
  // answer arrives after this function has returned.
  const auto told = [enter = std::move(enter)] {
    if (!refuseFor(FairyauData::getInstance().whyNotEnter())) enter();
  };
  FairyauData::getInstance().reqFairyau(FairyauData::GET_INFO, onAnswer(asker, told));
}

Ref<Node> createDungeonHub(const DungeonHubExits& exits) { return make<FairyauCopyLayerEx>(exits); }

// The server's item list is turned into Awards first, the form the popup takes.
void showGuildSpoils(const MsgItemList& spoils) {
  popup<FairyauPrizelayer>(awardsOf(spoils.item_info()));
}

void coverWithAutoBattle(Node& fightScene) { GuajiMgr::getInstance().addGuajiView(&fightScene); }

// `press` is handed on to GuajiMgr, which decides what becomes of it.
void continueAutoBattle(Callback<> press) { GuajiMgr::getInstance().start(std::move(press)); }

}  // namespace plorx
