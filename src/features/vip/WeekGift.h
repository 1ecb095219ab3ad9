#pragma once

#include <map>

#include "widgets/Rewards.h"
#include "widgets/Screen.h"

namespace plorx {

// The five pairs of item and count that begin at this column of a VIP level's row.
Awards vipItems(int level, int firstColumn);

// The list of the packs that each VIP level may buy once a week.
class WeekGift : public Screen {
 public:
  WeekGift();

 private:
  void load();
  void setUiData();
  void addRow(int level, int price);
  void reqBuy(int level);

  std::map<int, View> m_rows;  // by level
};

}  // namespace plorx
