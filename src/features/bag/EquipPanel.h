#pragma once

#include "widgets/Screen.h"

namespace plorx {

class EquipDataUnit;
class HeroData;

// The cards that can wear a piece of the bag: on the left those with a free slot, on the right
// those that would change. A tap puts it on.
class EquipPanel : public Screen {
 public:
  EquipPanel(int key, Callback<> worn);

 private:
  void addRow(HeroData& card, const EquipDataUnit& piece);
  void wear(int cardId);

  int m_key;
  Callback<> m_worn;
};

}  // namespace plorx
