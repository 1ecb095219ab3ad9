#pragma once

#include <vector>

#include "player/ItemData.h"
#include "widgets/Screen.h"

namespace plorx {

class GridView;

// Turns what the player can spare into currencies: pieces are swallowed for spirit power, or with
// materials decomposed for world earth.
class ResloveLayer : public Screen {
 public:
  ResloveLayer();

 private:
  enum Mode { kSwallow = 1, kDecompose };
  struct Entry {
    Ref<ItemDataUnit> thing;
    int chosen = 0;
  };

  void chooseMode(Mode mode);
  void listEntries();
  void listAgain();
  void showTile(const View& tile, int index);
  bool change(int index, int by);
  bool chooseNext(int behind, int more);
  void showTotals();
  void confirm();
  void celebrate();
  void onClose() override;

  Mode m_mode = kSwallow;
  std::vector<Entry> m_entries;
  bool m_chosenByButton = false;
  Ref<GridView> m_grid;
};

}  // namespace plorx
