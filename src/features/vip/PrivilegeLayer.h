#pragma once

#include <set>

#include "widgets/Screen.h"

namespace plorx {

// A page for each VIP level with what it grants and its gift; the weekly packs in their place.
class PrivilegeLayer : public Screen {
 public:
  PrivilegeLayer(Callback<> toRecharge, Callback<> closeAll);

  // On the page of the player's own level.
  void show();

 private:
  View pageOf(int level) const;
  void pageTurned();
  void fillBeside();
  void fillPage(int level);
  void showClaims();
  void showClaim(int level);
  void claim(int level);
  void showWeekGifts(bool shown);

  std::set<int> m_filled;  // levels; a page is filled when the player comes near it
  bool m_hasWeekGifts = false;
};

}  // namespace plorx
