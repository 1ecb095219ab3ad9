/*
 * Holds at most one trip, alive while m_module is not 0: begin starts it, goOn and comeBack drop
 * it when the way does not fit, and arrive uses it up.
 */
#include "ui/BarTrip.h"

#include <utility>

#include "runtime/ScriptMgr.h"

namespace plorx {

BarTrip& BarTrip::getInstance() { return ScriptMgr::current().get<BarTrip>(); }

void BarTrip::begin(BarSystem from, int module_id, int entry) {
  m_from = from;
  m_module = module_id;
  m_entry = entry;
  m_inCity = false;
}

void BarTrip::goOn(BarSystem left) {
  if (left != BarSystem::NONE && left != m_from) end();
  m_inCity = true;
}

int BarTrip::comeBack(BarSystem closed) {
  const bool fromSystem = closed != BarSystem::NONE;
  // Coming from another scene after goOn does not fit, nor does closing a system without it.
  if (fromSystem != m_inCity || closed == m_from) end();
  return m_module;
}

int BarTrip::arrive(BarSystem at) {
  const bool back = at == m_from && std::exchange(m_module, 0) != 0;
  return back ? m_entry : 0;
}

}  // namespace plorx
