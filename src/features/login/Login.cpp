/*
 * Registers both scenes with the module manager, the login scene through a factory because its
 * constructor takes an argument.
 */
#include "features/login/Login.h"

#include "features/login/GMDataHelper.h"
#include "features/login/LoginScene.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addLogin() {
  ModulesManager& modules = ModulesManager::getInstance();
  modules.addScene(MODULE_LOGIN, [](auto&) { return make<LoginScene>(true); });
  modules.addScene<GMDataHelper>(MODULE_GM);
}

}  // namespace plorx
