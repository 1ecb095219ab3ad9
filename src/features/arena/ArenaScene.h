#pragma once

#include "features/arena/ArenaChallenge.h"
#include "features/arena/ResetTimeLayer.h"
#include "widgets/Screen.h"

class MsgTargetUnit;

namespace plorx {

// The arena: those whom the player may challenge, his defence, and what his rank will bring him.
class ArenaScene : public SceneScreen {
 public:
  ArenaScene();

 private:
  void bindButtons();
  void showAll();
  void showChallengers();
  void changeChallengers();
  void showChallenger(const View& row, const MsgTargetUnit& target);
  void showOpponentInfo(int gid);
  void showDefence();
  void changeDefence();
  void showRewards();

  ArenaChallenge m_challenge{{this, [this] { changeChallengers(); }}};
  ResetTimeLayer m_cooldown{ui["m_timeText"], ui["Image_49"]};
  View m_lastChallengeButton;  // where the tutorial points
  bool m_weekly = false;
  bool m_answered = false;
};

}  // namespace plorx
