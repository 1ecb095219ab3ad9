/*
 * Connects the leaderboards to the rest of the program: rank answers are routed into RankData, the
 * scene is registered under its module, and a caller can open it with its own way back.
 */
#include "features/rank/Rank.h"

#include "features/rank/RankData.h"
#include "features/rank/RankScene.h"
#include "msgrank.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/Scenes.h"

namespace plorx {

void addRankRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsRank>(
      msgType_Rank, [](MsgAnsRank& answer) { RankData::getInstance().setAnsMsg(answer); });
}

void addRank() { ModulesManager::getInstance().addScene<RankScene>(MODULE_PHB); }

void openRanks(std::function<void()> closeBack) {
  g_gotoScene(make<RankScene>(std::move(closeBack)));
}

}  // namespace plorx
