#pragma once

#include "battle/fighters/FighterConst.h"
#include "ui/Window.h"

namespace plorx {

class TeamManager;

// What each card and treasure of both sides has dealt in the last round.
class DataStatistics : public Window {
 public:
  explicit DataStatistics(const TeamManager& teams);

 private:
  void showSide(const TeamManager& teams, Camp camp, std::string_view rows);
  void showDamage(const View& row, double damage) const;

  double m_scale = 0;  // the most that a card has dealt
};

}  // namespace plorx
