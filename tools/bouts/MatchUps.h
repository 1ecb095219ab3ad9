#pragma once

#include "battle/BattleSetup.h"

class MsgCommTeam;

namespace plorx {
class Row;
}

namespace plorx::bouts {

inline constexpr int kFightTypes = fight_type_tower;

// Seeds that follow one another go through all types in turn.
inline FightType typeOfSeed(int seed) { return static_cast<FightType>(1 + seed % kFightTypes); }

// Any heroes, monsters, treasures, rune and levels that the type allows; all follows from the seed.
BattleSetup randomBattle(FightType type, int seed);
// A row of the stage table as the development server sends it, on auto fight.
BattleSetup stageBattle(const Row& stage, const MsgCommTeam& own, int seed);

}  // namespace plorx::bouts
