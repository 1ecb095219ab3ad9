#pragma once

#include <array>
#include <span>
#include <vector>

#include "ui/Grid.h"
#include "widgets/Screen.h"

namespace plorx {

// Item ids: cards and then their souls, runes, materials; the best of each kind first.
using DropTabs = std::array<std::vector<int>, 3>;
DropTabs sortDrops(std::span<const int> items);

// All that an area can give.
class BonusDropItemLayer : public Screen {
 public:
  explicit BonusDropItemLayer(int area);

 private:
  void showTab(int position);

  DropTabs m_tabs;
  Ref<GridView> m_grid;
};

}  // namespace plorx
