#pragma once

#include <optional>

#include "features/fairyau/territory/Castle.h"
#include "widgets/Screen.h"

namespace plorx {

// A castle that is being fought for: who stands in the way, how much is left of him, and the way
// into the fight, by hand or by auto-battle. It does not notice the war's end; the server refuses.
class FairyauTerritoryDetailLayer : public Screen {
 public:
  explicit FairyauTerritoryDetailLayer(Castle castle);

 private:
  void onClose() override;
  void showEnemyAndRewards();

  void reqProgress(bool first);
  void showProgress();

  // False when there is none.
  bool showCooldown();
  void reqResetTime();

  void fight();
  void sendTeam();
  void startAutoBattle();
  void goOn();

  const Castle m_castle;
  std::optional<bool> m_mayAutoBattle;  // by the last progress
  bool m_taken = false;                 // the same: the guild war's last enemy here has fallen
};

}  // namespace plorx
