#pragma once

#include "net/Request.h"

namespace plorx {

class FightLogicManager;

// Tells the server how the battle has ended, by the request of its mode. False for a fight type
// that has none; nobody is called then.
bool sendFightResult(FightLogicManager& battle, const Reply& reply);

// What follows from an answer without an error.
struct FightAnswer {
  enum Verdict { STANDS, TIMED_OUT, NOT_GENUINE };

  int verdict = STANDS;
  bool victoryScreen = false;  // some modes show it after a defeat, too
};
// Also takes its rewards and its damage total into the battle, for the result screen.
FightAnswer takeFightAnswer(FightLogicManager& battle);

// The fight of an exploration that pays for each clay figure felled, whoever wins it.
bool isClayTrial(const FightLogicManager& battle);

}  // namespace plorx
