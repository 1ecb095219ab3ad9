#pragma once

#include <array>

#include "widgets/Screen.h"

namespace plorx {

class EquipDataUnit;

// The page of a piece's two extra slots. An open one is given an attribute, once, and then gains
// levels from the materials that the player feeds it.
class ExStrength : public Screen {
 public:
  ExStrength();

  void setItemKey(int key);
  // Forgets the chosen materials.
  void reset();

 private:
  static constexpr std::array kMaterials{21211, 21311, 21411, 21511};

  void refresh();
  void showPiece(const EquipDataUnit& piece);
  void showSlots(const EquipDataUnit& piece);
  void showChoice();
  void showAttributeChoice(bool shown);

  int chosenExperience() const;
  bool addOne(size_t material);
  void feed();
  void activate(int attribute);

  int m_key = 0;
  int m_selected = 1, m_activating = 1;  // slots count from 1
  std::array<int, kMaterials.size()> m_chosen{};
  std::vector<View> m_tiles;
};

}  // namespace plorx
