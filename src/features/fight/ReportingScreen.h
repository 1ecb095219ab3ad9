#pragma once

#include "battle/BattleScreen.h"

namespace plorx {

// What every real screen of a battle does at its end: it reports the result, and by the server's
// answer tells why it does not count, takes the player to his retry, or opens a result screen.
class ReportingScreen : public BattleScreen {
 public:
  // A screen that has work of its own at that moment does it first.
  void battleOver() override;

  // The pause menu's: the battle is lost, and the player goes straight to where he can begin anew.
  void retry();

 protected:
  // The fight has ended by then, and the battle holds what the answer has brought.
  virtual void addVictoryLayer() = 0;
  virtual void addFailLayer() = 0;
  // The cut-scene after the opening fight.
  virtual void playGuideClosing(const Done& done) { done(); }

 private:
  void report();
  void passGate();
  void showResult(bool victoryScreen);

  Owner m_listener;
  bool mIsLeadToReplay = false;
  int m_repeats = 0;  // of the report
};

}  // namespace plorx
