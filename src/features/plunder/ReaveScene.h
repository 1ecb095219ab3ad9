#pragma once

#include <array>
#include <string_view>

#include "widgets/Screen.h"

namespace plorx {

// The hub of the contest: both camps, the player's standing and rewards, and the battlefield.
class ReaveScene : public SceneScreen {
 public:
  ReaveScene();

  // The words over each camp, as pictures; "" for none.
  static std::array<std::string_view, 2> campResults(int winningCamp, bool open);

 private:
  void complete();
  void showContest();
  void showPlayer();
  void showValues();
  void showRanks();
  void showLog();
  void goToBattlefield();

  bool m_complete = false;
};

}  // namespace plorx
