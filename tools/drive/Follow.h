#pragma once

#include <map>

namespace plorx::drive {

class Play;
class Words;

// What `follow` keeps from one time to the next.
struct Following {
  enum Interruption { Never, AfterFirstTap, BeforeLastTap };
  Interruption interruption = Never;
  std::map<int, int> tapsNeeded;  // by guide, when it was not interrupted
  std::map<int, int> taps;        // since `interrupt`
};

// `follow [GUIDE]`: does what the tutorial shows, until that guide is active or nothing leads.
void followTutorial(Play& play, Words& words);
// `interrupt first|last`: from now on answers are late, and `follow` restarts the client once in
// every guide.
void interruptTutorial(Play& play, Words& words);
// `taught`: no forced guide is left, and none was reported twice.
void checkTaught(Play& play, Words& words);

}  // namespace plorx::drive
