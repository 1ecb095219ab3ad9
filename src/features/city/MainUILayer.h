#pragma once

#include <optional>
#include <vector>

#include "features/fairyau/FairyauCastleData.h"
#include "widgets/Screen.h"

namespace plorx {

class RoleIcon;

// What stands over the city: the player's avatar and power, the row of offers and events, mail,
// chat and divination. The tutorial's tip frame has its place at ui["node_tip_guide"].
class MainUILayer : public Screen {
 public:
  MainUILayer();

 private:
  void bindButtons();
  void askForStates();
  void openWelfare();
  void openDiscountShop() const;
  void check();
  void checkFirstChargeState() const;
  void updateUpButtonListPos() const;
  void showStar(const char* button, bool shown) const;
  void showPoint(const char* button, bool shown) const;

  void waitForTerritory();
  void reqCastleInfo();
  void updateCastle();
  void goToTerritory();
  void reqZhanBuInfo();
  void setZhanBuTime();

  RoleIcon& m_avatar;
  std::vector<Vec2> m_slots;    // of the top row
  bool m_discountShop = false;  // it is running
  std::optional<FairyauCastleData::Phase> m_phase;
  int64_t m_renewalAsked = 0;  // the divination's moment for which a request has gone out
};

}  // namespace plorx
