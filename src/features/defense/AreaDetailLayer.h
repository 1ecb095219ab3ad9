#pragma once

#include "widgets/Screen.h"

namespace plorx {

// The gate of the endless defence at which the player has signed up: how it stands, who comes next,
// his team, and the way into the battle.
class AreaDetailLayer : public Screen {
 public:
  explicit AreaDetailLayer(Callback<> closed);
  void refresh();

 private:
  void onClose() override { m_closed(); }
  void showEnemies();
  void showTeam();
  void showStanding();
  void challenge();
  void showSwept();

  Callback<> m_closed;
};

}  // namespace plorx
