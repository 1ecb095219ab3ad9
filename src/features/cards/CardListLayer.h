#pragma once

#include "player/CardDataManager.h"
#include "ui/Grid.h"
#include "widgets/Screen.h"

namespace plorx {

// All cards, those that the player does not have yet as well. Their popups hang on it.
class CardListLayer : public Screen {
 public:
  CardListLayer();

 private:
  void refresh();
  void choose(int cardId);
  void activate(int cardId);
  bool lead(int guide);

  Ref<GridView> m_grid;
  CardList m_cards;  // of the tab
  int m_row = 0;     // the tab: 1 front to 3 back, 0 all
};

// Those of a row, or all for row 0, in the order in which the list shows them.
CardList listedCards(int row);
std::vector<int> activatedAmong(const CardList& cards);

}  // namespace plorx
