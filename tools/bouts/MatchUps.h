#pragma once

#include "battle/BattleSetup.h"

class MsgCommTeam;

namespace plorx {
class Random;
class Row;
}  // namespace plorx

namespace plorx::bouts {

inline constexpr int kFightTypes = fight_type_tower;

// Seeds that follow one another go through all types in turn.
inline FightType typeOfSeed(int seed) { return static_cast<FightType>(1 + seed % kFightTypes); }

// Any heroes, monsters, treasures, rune and levels that the type allows; all follows from the seed.
BattleSetup randomBattle(FightType type, int seed);
// A row of the stage table as the development server sends it, on auto fight.
BattleSetup stageBattle(const Row& stage, const MsgCommTeam& own, int seed);

// A protagonist, four heroes and a treasure, with what a player of this level has.
MsgCommTeam equalTeam(Random& dice, int level);
// One player attacks another in the arena.
BattleSetup duel(const MsgCommTeam& own, const MsgCommTeam& other, int seed);

}  // namespace plorx::bouts
