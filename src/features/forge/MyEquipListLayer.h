#pragma once

#include <vector>

#include "widgets/Screen.h"

namespace plorx {

class ExStrength;
class JiLianLayer;
class MyStrengthInfoLayer;

// A list of pieces, and beside it the three pages that work on the chosen one.
class MyEquipListLayer : public Screen {
 public:
  // Null when the player holds none of them. Without a chosen key the first is chosen.
  static Ref<MyEquipListLayer> create(std::vector<int> keys, int entry, int chosenKey = 0);
  MyEquipListLayer(std::vector<int> keys, int entry);

 private:
  enum Page { kStrengthen = 1, kRefine, kExtra };

  void onClose() override;
  void rebuild();
  void follow();
  void fillRows();
  void choose(int key);
  // False for a page that is locked.
  bool showPage(int page);

  std::vector<int> m_keys;
  std::vector<View> m_rows;
  Page m_entry;
  int m_chosen = 0;
  MyStrengthInfoLayer* m_strengthen;
  JiLianLayer* m_refine;
  ExStrength* m_extra;
};

}  // namespace plorx
