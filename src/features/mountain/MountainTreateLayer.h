#pragma once

#include "features/mountain/MountainData.h"
#include "widgets/Screen.h"

namespace plorx {

// The hospital: some health for free in a slot that then cools down, or all of it for a price.
class MountainTreateLayer : public Screen {
 public:
  // Its tabs are the kinds of treatment. `changed` runs when the lists of the wounded may have.
  MountainTreateLayer(MountainData::Treatment tab, Callback<> changed);

 private:
  struct Patient {
    int card, stage, health, fullHealth;
  };

  void showTab(MountainData::Treatment tab);
  void askAgain();
  void showPatients();
  void showSlots();
  void askToUnlock(int slot);
  void treat(const View& cell, const Patient& patient);
  void showHealing(const View& cell, const Patient& patient, int slot);
  void fillBar(const View& cell, const Patient& patient, int goal);

  MountainData::Treatment m_tab;
  Callback<> m_changed;
};

}  // namespace plorx
