#include "features/login/Login.h"

#include "features/login/GMDataHelper.h"
#include "features/login/LoginScene.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/Scenes.h"

namespace plorx {

void addLogin() {
  ModulesManager& modules = ModulesManager::getInstance();
  modules.add(MODULE_LOGIN, [](const ModuleRequest&) { g_gotoScene(LoginScene::scene(true)); });
  modules.add(MODULE_GM, [](const ModuleRequest&) { g_gotoScene(GMDataHelper::scene()); });
}

}  // namespace plorx
