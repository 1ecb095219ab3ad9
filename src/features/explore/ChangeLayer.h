#pragma once

#include <vector>

#include "features/explore/ChangeCards.h"
#include "widgets/Screen.h"

namespace plorx {

// All change cards, to be looked at, worn and bought. It closes once another one is worn.
class ChangeLayer : public Screen {
 public:
  explicit ChangeLayer(Callback<int> worn);

 private:
  void showList(int selectedId);
  void select(size_t index);
  void use();
  void askToBuy();

  Callback<int> m_worn;
  std::vector<ChangeCard> m_cards;
  std::vector<View> m_cells;
  size_t m_selected = 0;
};

}  // namespace plorx
