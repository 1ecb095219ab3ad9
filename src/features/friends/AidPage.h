#pragma once

#include "player/CardData.h"
#include "widgets/Screen.h"

namespace plorx {

// The cards that the player lends to his friends, and the silver that they have earned.
class AidPage : public Screen {
 public:
  // `succeeded` follows every request that may have changed a red point.
  explicit AidPage(Callback<> succeeded);

  void load();
  // Lent cards earn while he looks on.
  void followSilver();

 private:
  void reqCard(CardData::Opt opt, View::Call ok);
  void showEarnings() const;
  void initHelpSclv();
  void showSlot(int position);
  void popCardWin(int position);
  void takeSilver();

  Callback<> m_succeeded;
};

}  // namespace plorx
