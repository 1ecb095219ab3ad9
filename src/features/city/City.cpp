#include "features/city/City.h"

#include "engine/art/Art.h"
#include "engine/art/TextureCache.h"
#include "features/city/CityScene.h"
#include "features/city/FunctionBarLayer.h"
#include "features/city/MainUILayer.h"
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
    for (const char* picture : {"city_sky.png", "city_land.png"}) {
      paintAhead(*m_landscape.emplace_back(Art::get().textures().get(picture)));
    }
  }

 private:
  void replaceToOtherScene() override { g_gotoScene(CityScene::scene(m_arrival)); }

  int m_arrival;
  std::vector<Ref<Texture>> m_landscape;  // being painted meanwhile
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
  modules.addPanel(MODULE_COMMON_BAR_MAIN_SCENE, MODULE_ZORDER_FUNCTION_LAYER,
                   [](auto&) { return CommonBarLayer::create(CommonBarLayer::STYLE_MAINUI); });
}

}  // namespace plorx
