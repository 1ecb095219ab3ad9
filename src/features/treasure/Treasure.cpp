/*
 * Registers the treasure house under MODULE_CBG: the module's scene is a loading scene built for
 * ui_trump, and its replaceToOtherScene goes on to a new TrumpLayer.
 */
#include "features/treasure/Treasure.h"

#include "features/treasure/TrumpLayer.h"
#include "tables/ModuleId.h"
#include "tables/SceneResources.h"
#include "ui/LoadingBaseScene.h"
#include "ui/ModulesManager.h"
#include "ui/Scenes.h"

namespace plorx {
namespace {

class LoadingToTrump : public LoadingBaseScene {
 public:
  LoadingToTrump() : LoadingBaseScene(ui_trump) {}

 private:
  void replaceToOtherScene() override { g_gotoScene(make<TrumpLayer>()); }
};

}  // namespace

void addTreasure() { ModulesManager::getInstance().addScene<LoadingToTrump>(MODULE_CBG); }

}  // namespace plorx
