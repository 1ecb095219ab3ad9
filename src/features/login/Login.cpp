#include "features/login/Login.h"

#include "features/login/GMDataHelper.h"
#include "features/login/LoginScene.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addLogin() {
  ModulesManager& modules = ModulesManager::getInstance();
  modules.addScene(MODULE_LOGIN, [](auto&) { return LoginScene::scene(true); });
  modules.addScene(MODULE_GM, [](auto&) { return GMDataHelper::scene(); });
}

}  // namespace plorx
