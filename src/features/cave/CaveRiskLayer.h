#pragma once

#include "features/cave/RiskData.h"
#include "widgets/Screen.h"

namespace plorx {

// The card that is on the adventure, what it has met, and what it has found.
class CaveRiskLayer : public Screen {
 public:
  CaveRiskLayer();

 private:
  void load();
  void chooseCard();
  void harvested();
  void showCard();
  void showGains();
  void showEvents();

  RiskData& m_risk = RiskData::getInstance();
};

}  // namespace plorx
