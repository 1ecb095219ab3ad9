#pragma once

#include "widgets/Screen.h"

namespace plorx {

class EquipDataUnit;

// The page that strengthens a piece, advances it when its levels are full, or says that it is at
// its top.
class MyStrengthInfoLayer : public Screen {
 public:
  MyStrengthInfoLayer();

  void setItemKey(int key);
  // Puts the tutorial's finger on the button of the next step.
  void lead() const;

 private:
  void refresh();
  void showTop(const EquipDataUnit& piece);
  void showStep(const EquipDataUnit& piece);
  void showAdvance(const EquipDataUnit& piece);
  void showCosts(const EquipDataUnit& piece);

  void press(int times);
  void send(int times);
  void allowPresses(bool allowed);
  void onSuccess(const EquipDataUnit& before);
  void playHammer();

  View m_top;
  int m_key = 0;
};

}  // namespace plorx
