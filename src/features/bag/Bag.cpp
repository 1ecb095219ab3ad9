#include "features/bag/Bag.h"

#include <utility>

#include "features/bag/BagLayer.h"
#include "runtime/ScriptMgr.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addBag() {
  ModulesManager::getInstance().addBarSystem(MODULE_BB, BarSystem::KNASPACK, [](const auto&) {
    return make<BagLayer>(BagTrip::getInstance().end());
  });
}

BagTrip& BagTrip::getInstance() { return ScriptMgr::current().get<BagTrip>(); }

void BagTrip::begin(int itemId) {
  m_itemId = itemId;
  m_inCity = false;
}

void BagTrip::goOn(BarSystem left) {
  if (left != BarSystem::NONE && left != BarSystem::KNASPACK) m_itemId = 0;
  m_inCity = true;
}

bool BagTrip::comeBack(BarSystem closed) {
  const bool fromSystem = closed != BarSystem::NONE;
  if (fromSystem != m_inCity || closed == BarSystem::KNASPACK) m_itemId = 0;
  return m_itemId != 0;
}

int BagTrip::end() { return std::exchange(m_itemId, 0); }

}  // namespace plorx
