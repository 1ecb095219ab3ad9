#include "features/city/City.h"

#include "features/city/CityScene.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/Scenes.h"

namespace plorx {

void addCity() {
  ModulesManager::getInstance().add(MODULE_MAIN_SCENE,
                                    [](const ModuleRequest&) { g_gotoScene(CityScene::scene()); });
}

}  // namespace plorx
