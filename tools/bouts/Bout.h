#pragma once

#include <cstdint>
#include <functional>
#include <iosfwd>
#include <string>

#include "battle/BattleSetup.h"

namespace plorx {
class FightLogicManager;
}

namespace plorx::bouts {

class Field;
class Reach;

struct Conditions {
  bool restless = true;  // with the inputs of a Hand
  std::ostream* trace = nullptr;
  std::string pictures;  // a folder for one each second
  Reach* reach = nullptr;
  std::function<void(FightLogicManager&)> atResult;
};

struct Outcome {
  bool won = false;
  int frames = 0;
  int64_t draws = 0;
  uint64_t hash = 0;
  std::string fault;  // what the referee or the error trap has found
};

// One battle before the referee, from its set-up until nothing of it is left.
Outcome fight(Field& field, const BattleSetup& setup, const Conditions& conditions = {});
// Back to an empty scene.
void leaveBattle(Field& field);

}  // namespace plorx::bouts
