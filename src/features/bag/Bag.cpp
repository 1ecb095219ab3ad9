/*
 * Registers the bag with the modules manager, to be opened on whatever item the bar trip's arrival
 * yields.
 */
#include "features/bag/Bag.h"

#include "features/bag/BagLayer.h"
#include "tables/ModuleId.h"
#include "ui/BarTrip.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addBag() {
  ModulesManager::getInstance().addBarSystem(MODULE_BB, BarSystem::KNASPACK, [](const auto&) {
    return make<BagLayer>(BarTrip::getInstance().arrive(BarSystem::KNASPACK));
  });
}

}  // namespace plorx
