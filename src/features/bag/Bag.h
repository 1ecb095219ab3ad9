#pragma once

#include "ui/BarSystem.h"

namespace plorx {

void addBag();

// The player leaves the bag along one of an item's obtain ways. When he comes back from there, it
// opens again on that item.
//
// The bag begins the trip, and the city's bar tells how he goes on. It ends at the first moment in
// which the city is his again: by then the bag opens, or never.
class BagTrip {
 public:
  static BagTrip& getInstance();

  // An obtain way leads out of the bag.
  void begin(int itemId);
  // What the bar had open gives way to another system. The bag does so for what the obtain way
  // leads to; from any other system he goes on to something of his own choice.
  void goOn(BarSystem left);
  // The city is his again: he has closed that system, or comes from another scene. True when the
  // bag is to open.
  bool comeBack(BarSystem closed = BarSystem::NONE);
  // The item, for the bag that opens; 0 without a trip.
  int end();

 private:
  int m_itemId = 0;
  bool m_inCity = false;  // the way has led to another system of the bar
};

}  // namespace plorx
