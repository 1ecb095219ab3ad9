#include "ui/BarTrip.h"

#include <utility>

#include "runtime/ScriptMgr.h"

namespace plorx {

BarTrip& BarTrip::getInstance() { return ScriptMgr::current().get<BarTrip>(); }

void BarTrip::begin(BarSystem from, int module_id, int itemId) {
  m_from = from;
  m_module = module_id;
  m_itemId = itemId;
  m_inCity = false;
}

void BarTrip::goOn(BarSystem left) {
  if (left != BarSystem::NONE && left != m_from) end();
  m_inCity = true;
}

int BarTrip::comeBack(BarSystem closed) {
  const bool fromSystem = closed != BarSystem::NONE;
  if (fromSystem != m_inCity || closed == m_from) end();
  return m_module;
}

int BarTrip::end() {
  m_module = 0;
  return std::exchange(m_itemId, 0);
}

}  // namespace plorx
