#include "player/Modules.h"

#include "player/GameRole.h"
#include "tables/GameData.h"
#include "tables/ModuleTable.h"

namespace plorx {

bool isModuleOpen(int module_id) {
  return isModuleOpen(GameData::getInstance().getUINumCSVFile(), module_id,
                      GameRole::getRole().teamLevel);
}

}  // namespace plorx
