#include "features/bag/Bag.h"

#include "features/bag/BagLayer.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "widgets/popups/PopupWindow.h"

namespace plorx {

void addBag() {
  ModulesManager::getInstance().addBarSystem(MODULE_BB, BarSystem::KNASPACK, [](const auto&) {
    return make<BagLayer>(std::exchange(PopupWindow::obtainWayItemId(), 0));
  });
}

}  // namespace plorx
