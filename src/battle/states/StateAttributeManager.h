#pragma once

#include <vector>

#include "battle/states/FuJiaZhuangTaiData.h"

namespace plorx {

class FightObject;
class FuJiaZhuangTai;

// Turns a state's parameters into changes of its bearer, and takes them back.
class StateAttributeManager {
 public:
  // Gives what it has applied: that, not the row, is what a reverse undoes.
  static std::vector<StateParameter> cast(FuJiaZhuangTai& state);
  static void reverse(FuJiaZhuangTai& state, const std::vector<StateParameter>& applied);
};

// What a skill's m_state_condition asks before a state is offered. An unknown one never holds.
bool isAchieveAddStateConditions(int id, const FightObject* attacker, const FightObject& target);

}  // namespace plorx
