#pragma once

#include "features/defense/DefenseScreen.h"

namespace plorx {

// The choice between the two defences. It is left through either of them.
class EventDefenseSelectScene : public DefenseScreen {
 public:
  EventDefenseSelectScene();
};

// The city defence: three gates, and the day's tries with their purchase.
class EventDefenseScene : public DefenseScreen {
 public:
  EventDefenseScene();

 private:
  void showGate(const View& cell, int gate);
  void showTries();
  void load();
  void askToBuy();
  void challenge(int gate);
};

}  // namespace plorx
