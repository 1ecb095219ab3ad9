#pragma once

#include "features/fairyau/territory/CastlePopup.h"
#include "ui/TableView.h"

namespace plorx {

// The defence of the guild's castles: who stands on which wall, the player's own team, and the ways
// to the walls and to the formation.
class DefendLayer : public CastlePopup {
 public:
  // Both hold for as long as it is open; the server judges what has changed meanwhile.
  DefendLayer(bool officer, bool warRuns);
  ~DefendLayer() override;

 private:
  struct DefenderRow;

  void askDefence();
  void askStones();
  void refresh();
  void showDefence();
  void turnToUnposted();  // the list, to the first who has no wall
  void showTeam();
  void showWalls();

  void post(int gid);
  void changeTeam();

  const bool m_officer, m_warRuns;
  bool m_awaitsDefence = false;
  Ref<TableView<DefenderRow>> m_list;
};

}  // namespace plorx
