#pragma once

#include "features/forge/Forge.h"
#include "player/ItemData.h"
#include "widgets/Screen.h"

namespace plorx {

class GridView;
class HeroData;

// Picks the equipment to work on: what a card wears, or all pieces of one kind, element and band of
// levels.
class MyStrengthLayer : public Screen {
 public:
  explicit MyStrengthLayer(ForgeEntry entry);

 private:
  void onClose() override;
  void chooseTab(int tab);

  void listCards();
  void showCard();
  void showSlots();

  void resetFilter();
  // A lesson begins with a weapon of the main character, where he has one.
  bool turnToWeapons();
  // Bands count from 1.
  ItemData::Equipment piecesIn(int band) const;
  void countBands();
  void openBand(int band);

  void openPages(const std::vector<int>& keys, int chosenKey);
  bool lead(int guide);

  ForgeEntry m_entry;
  Ref<GridView> m_cards;
  int m_cardId = 0;
  int m_kind = 1, m_element = 1;
};

}  // namespace plorx
