/*
 * Ties both city defences to the network, the battles and the scene registry. Each type of answer
 * goes to the data object that keeps it, and the event defence's wall is built from that data when
 * the battle team asks for it. The scenes are registered under the module ids by which they are
 * opened, also on the way back from a battle.
 */
#include "features/defense/Defense.h"

#include "features/defense/EndLessDefenseData.h"
#include "features/defense/EndlessDefenseScene.h"
#include "features/defense/EventDefenseData.h"
#include "features/defense/EventDefenseScene.h"
#include "features/fight/Fight.h"
#include "msgactivity.pb.h"
#include "msgcomm.pb.h"
#include "msginfdefend.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/BattleTeam.h"
#include "records/HeroData.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addDefenseRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsActivity>(msgType_EventDefense, [](MsgAnsActivity& answer) {
    EventDefenseData::getInstance().setMsgAns(answer);
  });
  connection.addRoute<MsgAnsInfDefend>(msgType_EndLessDefense, [](MsgAnsInfDefend& answer) {
    EndLessDefenseData::getInstance().setMsgAns(answer);
  });
  BattleTeam::getInstance().provide(BattleTeam::EventDefenseScene, [](BattleTeam& team) {
    const auto& gates = EventDefenseData::getInstance().getMsgAns().activity_info();
    // Just the first gate is consulted. Without a gate or a wall the team gets nullptr, which also
    // replaces a wall set earlier.
    const bool walled = !gates.empty() && gates[0].activity_unit().has_wall();
    team.wall = walled ? HeroData::createWithCard(gates[0].activity_unit().wall()) : nullptr;
  });
  FightRoads::getInstance().provide(fight_type_huodong1, [](const LevelData& level) {
    openModule(level.endlessDefense ? MODULE_WXSWXQ : MODULE_SWXQ);
  });
}

void addDefense() {
  ModulesManager& modules = ModulesManager::getInstance();
  modules.addScene<EventDefenseSelectScene>(MODULE_XZSWXQ);
  modules.addScene<EventDefenseScene>(MODULE_SWXQ);
  modules.addScene<EndlessDefenseScene>(MODULE_WXSWXQ);
}

}  // namespace plorx
