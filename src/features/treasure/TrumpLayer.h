#pragma once

#include "features/treasure/TreasureEffects.h"
#include "features/treasure/TreasureList.h"
#include "player/TreasureRules.h"
#include "widgets/Screen.h"

namespace plorx {

// The treasure house: the list, the chosen treasure on its stand, and three tabs about it.
class TrumpLayer : public SceneScreen {
 public:
  TrumpLayer();

 private:
  enum Tab { kAttributes = 1, kLevel, kGrowth };
  struct Action;

  void listAnswered();
  void refresh();
  void choose(int id);
  void showInfo();
  void showPane();  // of the open tab
  void showStand(const OwnTreasure& treasure);
  void showTab(Tab tab);
  void showActiveBtn();
  void leadToActivation();

  // In TreasureActions.cpp.
  void bindActions();
  void activate();
  void askForJade(const Action& action);
  // `succeeded` runs, and the screen is drawn anew, when the treasure has got further.
  void act(const Action& action, std::function<void(const OwnTreasure& now)> succeeded,
           Refused failed = {});
  void dealError(int id, int code);

  View m_back;
  TreasureSheets m_sheets;
  TreasureList m_list;
  Tab m_tab = kAttributes;
  int m_chosen = 0;   // 0 until there is a regular treasure, or a tap
  int m_onStand = 0;  // whose figure is shown
  int m_heldTo = 0;   // the level that a finger that stays has asked for; 0 for a tap
};

}  // namespace plorx
