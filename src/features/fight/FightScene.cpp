/*
 * Brings a prepared battle onto the stage. The loading scene reads the sheets, the map and the
 * cards from FightLogicManager, which must therefore be prepared before loadFightScene is called;
 * when loading is done, it builds the battle's scene with its layers and switches to it.
 */
#include "features/fight/FightScene.h"

#include "battle/driver/FightLogicManager.h"
#include "engine/art/Art.h"
#include "features/fairyau/Fairyau.h"
#include "features/fight/hud/GameFbJnLayer.h"
#include "features/fight/hud/GameUILayer.h"
#include "tables/SceneResources.h"
#include "ui/LoadingBaseScene.h"
#include "ui/Scenes.h"

namespace plorx {
namespace {

// Between the map and the battle's front.
constexpr int kBannerZ = 5, kHudZ = 10;

// Loads the battle's sheets, then one card a frame; the map and the cards' effects are painted
// meanwhile.
class LoadingToFight : public LoadingBaseScene {
 public:
  LoadingToFight()
      : LoadingBaseScene(ui_gamelayer, FightLogicManager::getInstance().music().empty()) {
    for (const std::string_view sheet : sheetsOfScene(ui_fight)) {
      addStep([sheet] { loadResource(sheet); });
    }
    const FightLogicManager& battle = FightLogicManager::getInstance();
    // Begun at once and not as a step; nothing needs doing when the texture arrives.
    Art::get().textures().load(battle.currentLevel.levelMap, *this, [](const Ref<Texture>&) {});
    for (const int card : battle.cardsToLoad()) {
      addStep([card] { FightLogicManager::getInstance().loadCard(card); });
    }
  }

 protected:
  void replaceToOtherScene() override {
    FightLogicManager& battle = FightLogicManager::getInstance();
    // The HUD comes first because buildScene needs it, though it is added to the scene only
    // afterwards, above the banner layer.
    const Ref<GameUILayer> hud = make<GameUILayer>(battle);
    const Ref<Scene> scene = battle.buildScene(hud.get());
    scene->addChild(make<GameFbJnLayer>(), kBannerZ);
    scene->addChild(hud, kHudZ);
    coverWithAutoBattle(*scene);
    g_gotoScene(scene);
  }
};

}  // namespace

void loadFightScene() { g_gotoScene(make<LoadingToFight>()); }

}  // namespace plorx
