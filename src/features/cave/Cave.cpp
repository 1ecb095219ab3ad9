/*
 * Ties the caves to the rest of the game: server answers are passed to CaveData and RiskData, the
 * resource bar gets its token count, and cave fights get a road that opens the cave module.
 */
#include "features/cave/Cave.h"

#include "features/cave/CaveData.h"
#include "features/cave/CaveScene.h"
#include "features/cave/RiskData.h"
#include "features/fight/Fight.h"
#include "msgcave.pb.h"
#include "msgrisk.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {

void addCaveRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsCave>(
      msgType_Cave, [](MsgAnsCave& answer) { CaveData::getInstance().setMsgAns(answer); });
  connection.addRoute<MsgAnsRisk>(
      msgType_Risk, [](MsgAnsRisk& answer) { RiskData::getInstance().setMsgAns(answer); });

  CommonBar::Source tokens;
  // Read from the stored answer at each call, so the bar needs no copy that could fall behind.
  tokens.count = [] {
    const MsgCaveInfo& info = CaveData::getInstance().getMsgAns().cave_info();
    return BarCount{info.token_num(), info.token_limit()};
  };
  CommonBar::getInstance().provide(BAR_LINGBAOLING, std::move(tokens));
  FightRoads::getInstance().provide(fight_type_cave,
                                    [](const LevelData&) { openModule(MODULE_DTFD); });
}

void addCave() { ModulesManager::getInstance().addScene<CaveScene>(MODULE_DTFD); }

}  // namespace plorx
