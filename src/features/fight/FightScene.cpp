#include "features/fight/FightScene.h"

#include "battle/driver/FightLogicManager.h"
#include "features/fight/hud/GameFbJnLayer.h"
#include "features/fight/hud/GameUILayer.h"
#include "tables/SceneResources.h"
#include "ui/LoadingBaseScene.h"
#include "ui/Scenes.h"

namespace plorx {
namespace {

// Between the map and the battle's front.
constexpr int kBannerZ = 5, kHudZ = 10;

// Loads the battle's sheets, then one card a frame.
class LoadingToFight : public LoadingBaseScene {
 public:
  LoadingToFight() : LoadingBaseScene(ui_gamelayer) {
    for (const std::string_view sheet : sheetsOfScene(ui_fight)) {
      addStep([sheet] { loadResource(sheet); });
    }
    for (const int card : FightLogicManager::getInstance().cardsToLoad()) {
      addStep([card] { FightLogicManager::getInstance().loadCard(card); });
    }
  }

 protected:
  void replaceToOtherScene() override {
    FightLogicManager& battle = FightLogicManager::getInstance();
    const Ref<GameUILayer> hud = make<GameUILayer>(battle);
    const Ref<Scene> scene = battle.buildScene(hud.get());
    scene->addChild(make<GameFbJnLayer>(), kBannerZ);
    scene->addChild(hud, kHudZ);
    g_gotoScene(scene);
  }
};

}  // namespace

void loadFightScene() { g_gotoScene(make<LoadingToFight>()); }

}  // namespace plorx
