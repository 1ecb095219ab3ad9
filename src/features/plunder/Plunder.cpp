/*
 * Connects the plunder mode to the rest of the game: its answers go to ReaveScriptData, the bar
 * reads the tokens from there, and fights of its type open its module, which is bound to
 * ReaveScene.
 */
#include "features/plunder/Plunder.h"

#include "features/fight/Fight.h"
#include "features/plunder/ReaveScene.h"
#include "features/plunder/ReaveScriptData.h"
#include "msgreave.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {

void addPlunderRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsReave>(
      msgType_Reave, [](MsgAnsReave& answer) { ReaveScriptData::getInstance().setAnsMsg(answer); });

  CommonBar::Source coins;
  // Read at each call, so the count follows the latest stored answer.
  coins.count = [] {
    return BarCount{ReaveScriptData::getInstance().parts().reave_info().token(), {}};
  };
  CommonBar::getInstance().provide(BAR_FABAOBI, std::move(coins));
  FightRoads::getInstance().provide(fight_type_fabao,
                                    [](const LevelData&) { openModule(MODULE_DBDH); });
}

void addPlunder() { ModulesManager::getInstance().addScene<ReaveScene>(MODULE_DBDH); }

}  // namespace plorx
