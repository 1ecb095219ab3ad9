#pragma once

#include <optional>
#include <vector>

#include "features/fairyau/FairyauCastleData.h"
#include "widgets/Screen.h"

namespace plorx {

class RoleIcon;
class TipGuideLayer;

// What stands over the city: the player's avatar and power, the row of offers and events, mail,
// chat and divination, and the tutorial's tip frame.
class MainUILayer : public Screen {
 public:
  MainUILayer();

  // That of the city; an error outside it.
  static MainUILayer& shown();
  TipGuideLayer& tipGuide() const { return m_tipGuideLayer; }
  // Refreshes the tip frame, and points at it if its tip demands a tap.
  void checkTipGuide() const;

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
  TipGuideLayer& m_tipGuideLayer;
  std::vector<Vec2> m_slots;    // of the top row
  bool m_discountShop = false;  // it is running
  std::optional<FairyauCastleData::Phase> m_phase;
  int64_t m_renewalAsked = 0;  // the divination's moment for which a request has gone out
};

}  // namespace plorx
