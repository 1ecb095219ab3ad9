/*
 * Registers the exploration's message route, its scenes and its way back from a fight. Answers go
 * into ExploreData, and after a fight of its type MODULE_TS_M is opened, which reads the
 * difficulty and the victory from there to rebuild the board.
 */
#include "features/explore/Explore.h"

#include "features/explore/ExploreData.h"
#include "features/explore/ExploreScene.h"
#include "features/fight/Fight.h"
#include "msgexplore.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/Scenes.h"

namespace plorx {
namespace {

Ref<Scene> sceneWithBoard(int difficulty, bool fightReward) {
  const Ref<ExploreScene> scene = make<ExploreScene>();
  scene->addExploreLayer(difficulty, fightReward);
  return scene;
}

}  // namespace

void addExploreRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsExplore>(
      msgType_Explore, [](MsgAnsExplore& answer) { ExploreData::getInstance().setAnsMsg(answer); });
  FightRoads::getInstance().provide(fight_type_tansuoPVE,
                                    [](const LevelData&) { openModule(MODULE_TS_M); });
}

void addExplore() {
  ModulesManager& modules = ModulesManager::getInstance();
  modules.addScene<ExploreScene>(MODULE_TS);
  modules.addScene(MODULE_TS_M, [](const ModuleRequest&) -> Ref<Scene> {
    const ExploreData& data = ExploreData::getInstance();
    // Read at each opening, not at registration. A difficulty of 0 means no board, so the scene
    // comes without one.
    if (data.m_iCurentDiffcult == 0) return make<ExploreScene>();
    return sceneWithBoard(data.m_iCurentDiffcult, data.m_bCombatVictory);
  });
}

// Opened by choice and not after a fight, so no fight reward is passed on.
void openBoard(int difficulty) { g_gotoScene(sceneWithBoard(difficulty, false)); }

}  // namespace plorx
