#pragma once

#include <map>

#include "features/fairyau/territory/Castle.h"
#include "widgets/Screen.h"

namespace plorx {

class FairyauTerritoryInfoLayer;

// Custom event: the map is to ask for the castles again.
inline constexpr const char* kRefreshTerritoryEvent = "refreshTerritoryMsg";

// The map of the ten castles, with the countdown to the war's next step. It is built from the
// castle answer that the hall has just been given.
class FairyauTerritoryLayer : public Screen {
 public:
  FairyauTerritoryLayer();

 private:
  void onClose() override;
  void reqTerritoryMsg();
  void refreshTerritoryInfo();
  void showCastle(const Castle& castle);
  void updateUI();
  void resumeAutoBattle();

  void clickCastle(int id);
  void openRank();
  void openDefence();
  void openAuction();
  void openFightLog();
  void ask(FairyauCastleData::Opt opt, View::Call answered);
  Callback<> refresher();

  struct Place {
    View marks;
    View animation;  // flames or a shield, while its war lasts
  };
  std::map<int, Place> m_places;
  std::map<int, Castle> m_castles;                    // as they are shown
  std::optional<FairyauCastleData::Countdown> m_war;  // of the last tick
  const bool m_officer;
  Weak<FairyauTerritoryInfoLayer> m_info;
};

}  // namespace plorx
