#pragma once

#include "engine/controls/Panel.h"
#include "ui/View.h"

namespace plorx {

// A prize stage that a sweep has met: its chest or beast with level and count. While a finger is on
// it, it tells what waits there.
class PrizeItemIcon : public Panel {
 public:
  // `stageType` is plot_money or plot_box.
  PrizeItemIcon(int stageType, int prizeId, int count, int level);
  static Ref<PrizeItemIcon> create(int stageType, int prizeId, int count, int level);

  int getStageType() const { return m_stageType; }
  int getItemID() const { return m_itemId; }
  int getCount() const { return m_count; }
  void setCount(int count);
  void setLevel(int level);

 private:
  const View ui{*this};

  int m_stageType, m_itemId, m_count = 0, m_level = 0;
};

}  // namespace plorx
