#include "ui/ModulesManager.h"

#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

ModulesManager& ModulesManager::getInstance() {
  return ScriptMgr::current().kept<ModulesManager>();
}

void ModulesManager::add(int module_id, Open open) { m_modules[module_id] = std::move(open); }

bool ModulesManager::excuteModuleByID(int module_id, const ModuleRequest& request) {
  const auto found = m_modules.find(module_id);
  if (found == m_modules.end()) {
    cclog("module opens nothing", module_id);
    return false;
  }
  const Open open = found->second;
  open(request);
  return true;
}

std::vector<int> ModulesManager::ids() const {
  std::vector<int> ids;
  for (const auto& [id, open] : m_modules) ids.push_back(id);
  return ids;
}

}  // namespace plorx
