/*
 * Registers the city's scene and its panels with the modules manager, each with a function that
 * makes it; addCity itself builds nothing. The scene is reached through a loading scene, which
 * hands the arrival on to CityScene::scene. That in turn opens the function bar, the main UI and
 * the common bar in its city style.
 */
#include "features/city/City.h"

#include "features/city/CityScene.h"
#include "features/city/FunctionBarLayer.h"
#include "features/city/MainUILayer.h"
#include "startup/PictureLoading.h"
#include "tables/ModuleId.h"
#include "tables/SceneResources.h"
#include "ui/LoadingBaseScene.h"
#include "ui/ModulesManager.h"
#include "ui/Scenes.h"
#include "widgets/bar/CommonBarLayer.h"

namespace plorx {
namespace {

class LoadingToMainScene : public LoadingBaseScene {
 public:
  explicit LoadingToMainScene(int arrival) : LoadingBaseScene(ui_mainscen), m_arrival(arrival) {
    paintBackgrounds(MODULE_MAIN_SCENE);
  }

 private:
  // The city is built at this moment and not in the constructor, because scene() already opens the
  // bars and starts the music.
  void replaceToOtherScene() override { g_gotoScene(CityScene::scene(m_arrival)); }

  int m_arrival;
};

}  // namespace

void addCity() {
  ModulesManager& modules = ModulesManager::getInstance();
  for (const int id : {MODULE_MAIN_SCENE, MODULE_ZJM_1}) {
    modules.addScene(id, [](auto& request) { return make<LoadingToMainScene>(request.first(0)); });
  }
  modules.addPanel(MODULE_FUNCTION_BAR, MODULE_ZORDER_FUNCTION_LAYER,
                   [](auto&) { return make<FunctionBarLayer>(); });
  for (const int id : {MODULE_MAIN_UI, MODULE_ZJM}) {
    modules.addPanel(id, MODULE_ZORDER_NORMAL_LAYER, [](auto&) { return make<MainUILayer>(); });
  }
  modules.addPanel(MODULE_COMMON_BAR, MODULE_ZORDER_FUNCTION_LAYER,
                   [](auto&) { return CommonBarLayer::create(); });
  // The same class as the plain bar above, but in the style that the city uses.
  modules.addPanel(MODULE_COMMON_BAR_MAIN_SCENE, MODULE_ZORDER_FUNCTION_LAYER,
                   [](auto&) { return CommonBarLayer::create(CommonBarLayer::STYLE_MAINUI); });
}

}  // namespace plorx
