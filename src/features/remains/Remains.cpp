/*
 * Connects the remains event to the rest of the game: answers go into EventRemainsData, and the
 * end of a fight opens the scene with a marker that the scene's factory recognises.
 */
#include "features/remains/Remains.h"

#include "features/fight/Fight.h"
#include "features/remains/EventRemainsData.h"
#include "features/remains/EventRemainsScene.h"
#include "msggoddess.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {
namespace {

constexpr const char* kAfterFight = "selectCard";

}  // namespace

void addRemainsRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsGoddess>(msgType_EventRemains, [](MsgAnsGoddess& answer) {
    EventRemainsData::getInstance().setMsgAns(answer);
  });
  // The level is not needed: the scene finds the run through EventRemainsData's lastStage.
  FightRoads::getInstance().provide(fight_type_huodong2, [](const LevelData&) {
    openModule(MODULE_WHYJ, {.varg1 = std::string(kAfterFight)});
  });
}

void addRemains() {
  ModulesManager::getInstance().addScene(MODULE_WHYJ, [](const ModuleRequest& request) {
    return make<EventRemainsScene>(request.first<std::string>() == kAfterFight);
  });
}

}  // namespace plorx
