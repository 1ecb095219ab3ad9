#include "features/fight/FightScene.h"

#include "battle/driver/FightLogicManager.h"
#include "engine/scene/Scene.h"
#include "features/fight/FightLeaving.h"
#include "features/fight/ReportingScreen.h"
#include "ui/Scenes.h"

namespace plorx {
namespace {

// The field alone: after the report it leads straight back.
class BareScreen : public Node, public ReportingScreen {
 protected:
  void addVictoryLayer() override { returnCB(); }
  void addFailLayer() override { returnCB(); }
};

}  // namespace

void loadFightScene() {
  const Ref<BareScreen> screen = make<BareScreen>();
  const Ref<Scene> scene = FightLogicManager::getInstance().buildScene(screen.get());
  scene->addChild(screen, 10);
  g_gotoScene(scene);
}

}  // namespace plorx
