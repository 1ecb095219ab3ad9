/*
 * Binds the module table lookups to the player: each query passes the UI table, and where needed
 * the role's current team level, to the overload that takes the table first. The two refusing
 * functions build on these answers and add the tip, so a caller can simply return.
 */
#include "player/Modules.h"

#include "player/GameRole.h"
#include "runtime/Fill.h"
#include "runtime/Texts.h"
#include "tables/GameData.h"
#include "tables/ModuleTable.h"
#include "ui/TipsHelper.h"

namespace plorx {
namespace {

const QKCSVFile& modules() { return GameData::getInstance().getUINumCSVFile(); }

}  // namespace

bool isModuleOpen(int module_id) {
  return isModuleOpen(modules(), module_id, GameRole::getRole().teamLevel);
}

int getModuleOpenLevel(int module_id) { return getModuleOpenLevel(modules(), module_id); }

std::string getModuleLockDescription(int module_id) {
  return getModuleLockDescription(modules(), module_id).value_or("");
}

std::string getModuleName(int module_id) {
  return getModuleName(modules(), module_id).value_or("");
}

bool refuseLocked(int module_id) {
  if (isModuleOpen(module_id)) return false;
  // Without a lock text the module is still refused, only silently.
  const std::string why = getModuleLockDescription(module_id);
  if (!why.empty()) TipsHelper::createPopTipsView(why);
  return true;
}

bool isLevelReached(int module_id) {
  // An id without a row needs level 0, so it counts as reached.
  return GameRole::getRole().teamLevel >= getModuleOpenLevel(module_id);
}

bool refuseBelowLevel(int module_id) {
  if (isLevelReached(module_id)) return false;
  TipsHelper::createPopTipsView(fill(txt("txt_battle_desc_17"), getModuleOpenLevel(module_id)));
  return true;
}

}  // namespace plorx
