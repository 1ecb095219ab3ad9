#pragma once

#include <set>

#include "widgets/Rewards.h"
#include "widgets/Screen.h"

namespace plorx {

// Sends the draws of one area and reveals what they gave, one prize after the other. Not seen
// before the first has succeeded; it closes when that is refused.
class BonusAwardLayer : public Screen {
 public:
  // `drawn` runs with each successful answer.
  BonusAwardLayer(int area, Callback<> drawn);

  void cast(int count);

 private:
  void showResult(int count);
  void reveal(size_t index);
  void showPrices();
  void pointAtOk();

  int m_area_id;
  Callback<> m_drawn;
  Awards m_prizes;
  std::set<int> m_old_card_state;  // owned before a draw, or revealed here
};

}  // namespace plorx
