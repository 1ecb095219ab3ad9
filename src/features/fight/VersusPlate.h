#pragma once

#include "battle/BattleSetup.h"
#include "ui/View.h"

namespace plorx {

// One of the two players of a duel: his avatar on the layout 1gamelayer/touxiang, and his name.
struct VersusPlate {
  enum Outcome { Open, Won, Lost };

  void show(const BattleSetup::Plate& player, Outcome outcome = Open) const;

  View head, name;
};

}  // namespace plorx
