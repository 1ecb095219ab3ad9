/*
 * Connects the arena to the connection, the fights and the module manager. Arena and fight record
 * answers go to the singletons that keep them, where the screens read them. Screens are registered
 * apart from the routes.
 */
#include "features/arena/Arena.h"

#include "features/arena/ArenaData.h"
#include "features/arena/ArenaScene.h"
#include "features/arena/FightRecordData.h"
#include "features/arena/HonorHallsLayer.h"
#include "features/fight/Fight.h"
#include "msgarena.pb.h"
#include "msgfightrecord.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addArenaRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsArena>(
      msgType_Arena, [](MsgAnsArena& answer) { ArenaData::getInstance().setMsgAns(answer); });
  connection.addRoute<MsgAnsFightRecord>(msgType_FightRecord, [](MsgAnsFightRecord& answer) {
    FightRecordData::getInstance().setMsgAns(answer);
  });
  // A fight and its replay share one road to the arena, which ignores the level it is given.
  for (const FightType type : {fight_type_jingji, fight_type_jingji_huifang}) {
    FightRoads::getInstance().provide(type, [](const LevelData&) { openModule(MODULE_LGS); });
  }
}

void addArena() {
  ModulesManager& modules = ModulesManager::getInstance();
  modules.addScene<ArenaScene>(MODULE_LGS);
  modules.addPopup<HonorHallsLayer>(MODULE_SDMD);
}

}  // namespace plorx
