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

  // Leaves a screen of that system. `module_id` opens it again, on that item of the bag.
  void begin(BarSystem from, int module_id, int itemId = 0);
  // What the bar had open gives way to another system. The screen that he has left does so for what
  // his way leads to; from any other system he goes on to something of his own choice.
  void goOn(BarSystem left);
  // The city is his again: he has closed that system, or comes from another scene. The module to
  // open, or MODULE_NONE.
  int comeBack(BarSystem closed = BarSystem::NONE);
  // The item, for the screen that opens; 0 without one.
  int end();

 private:
  BarSystem m_from = BarSystem::NONE;
  int m_module = 0, m_itemId = 0;
  bool m_inCity = false;  // the way has led to another system of the bar
};

}  // namespace plorx
