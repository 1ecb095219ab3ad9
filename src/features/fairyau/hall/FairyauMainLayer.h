#pragma once

#include "net/UnderWay.h"
#include "widgets/Screen.h"

namespace plorx {

// The guild's hall: its board, and a courtyard whose buildings lead to all that a guild does.
class FairyauMainLayer : public Screen {
 public:
  explicit FairyauMainLayer(int entry);
  // Of the running scene; null without one.
  static FairyauMainLayer* shown();

  // Asks for the guild and draws the board anew.
  void refreshWidget();
  void refreshCapital();

 private:
  // The board; without a guild, those to join.
  void showGuild();
  void showBoard();
  void bindBuildings();
  void tickCheck();
  void showRedPoints();
  // True, after a tip, on the day on which the player has left a guild.
  bool refuseLimited() const;
  // False, after a tip where one is due, when the dungeon or the territory is not to be asked for.
  bool mayEnter(int module_id);
  void openLog();
  void enterDungeon();
  void enterTerritory();

  UnderWay m_entering;
};

}  // namespace plorx
