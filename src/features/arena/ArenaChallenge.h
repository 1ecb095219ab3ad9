#pragma once

#include <utility>

#include "engine/base/Ref.h"
#include "net/UnderWay.h"
#include "widgets/Screen.h"

namespace plorx {

// From the press of a challenge button to the battle: the team setup, the team's storing, the leave
// to fight and the opponent's team. A refusal ends it with the team setup still open.
class ArenaChallenge : public Owner {
 public:
  // `outdated`: the opponent is no longer on offer.
  explicit ArenaChallenge(Callback<> outdated) : m_outdated(std::move(outdated)) {}
  void begin(int opponentGid);

 private:
  void askLeave();
  void askOpponent();
  void fight();
  Reply then(void (ArenaChallenge::*step)(), Refused refused = CCMessageBoxForErrno);

  const Callback<> m_outdated;
  int m_opponent = 0;
  UnderWay m_underWay;
};

}  // namespace plorx
