#pragma once

#include <string>

#include "ui/View.h"

namespace plorx {

// What a team takes along besides its cards: a treasure or a rune, as the player sees it.
struct Loadout {
  // Both are empty, with id 0, for what the player does not have.
  static Loadout ofTreasure(int treasureId);
  static Loadout ofRune(int itemId);

  int id = 0;
  int quality = 0;
  std::string name, picture;
  std::string corner;       // a treasure's level, a rune's count
  std::string facts;        // a line below the name
  std::string description;  // in markup
  bool usedUp = false;
  int cave = 0;  // the badge of the cave that it guards
};

// Fills the layout "1level/slot"; its panel "slot" takes the taps.
struct LoadoutSlot {
  View ui;

  // `caption` stands below a slot that has no name to show.
  void show(const Loadout& thing, const std::string& caption = {}) const;
  void showLocked(const std::string& caption) const;
  void setChosen(bool chosen) const;
};

// "" outside 1 to 6.
std::string caveBadge(int cave);

}  // namespace plorx
