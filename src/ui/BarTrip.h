#pragma once

#include "ui/BarSystem.h"

namespace plorx {

// The player leaves the bag along one of an item's obtain ways, or the tasks to do one of them.
// When he comes back from there, the same screen opens again.
//
// That screen begins the trip, and the city's bar tells how he goes on. It ends at the first moment
// in which the city is his again: by then the screen opens, or never.
class BarTrip {
 public:
  static BarTrip& getInstance();

  // Leaves a screen of that system for one of its entries, an item or a task. `module_id` opens it
  // again.
  void begin(BarSystem from, int module_id, int entry);
  // What the bar had open gives way to another system. The screen that he has left does so for what
  // his way leads to; from any other system he goes on to something of his own choice.
  void goOn(BarSystem left);
  // The city is his again: he has closed that system, or comes from another scene. The module to
  // open, or MODULE_NONE.
  int comeBack(BarSystem closed = BarSystem::NONE);
  // A screen of that system opens: the entry that he has left it for, if this is his way back; else
  // 0, and the trip goes on.
  int arrive(BarSystem at);
  void end() { m_module = 0; }

 private:
  BarSystem m_from = BarSystem::NONE;
  int m_module = 0, m_entry = 0;
  bool m_inCity = false;  // the way has led to another system of the bar
};

}  // namespace plorx
