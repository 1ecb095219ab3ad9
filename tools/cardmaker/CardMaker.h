#pragma once

#include <span>
#include <vector>

class MsgCardUnit;
class MsgCommSummon;
class MsgCommTeam;
class MsgSectionUnit;
class MsgTrumpUnit;

// The fighting values that a real server would send. The tables know skills and places; the values
// are ours, and `plorx-battle --campaign` tells whether they still make a game.
namespace plorx {

class GameTables;
class Row;

// Whom a player can collect.
std::vector<int> allHeroes(GameTables& tables);

MsgCardUnit makeCard(GameTables& tables, int unit, int level);
MsgCommTeam makeTeam(GameTables& tables, std::span<const int> units, int level);
// An activated one, with as many skills and attributes as its growth has opened.
MsgTrumpUnit makeTreasure(GameTables& tables, int id, int level, int growth);

// The team of a player whom another one challenges. Nobody else moves while an attacker's great
// skill begins, and only the attacker's cards have the element level that they were trained to:
// between equals he would win three fights of four. So those who hold their ground take less
// damage: 5 % who are untrained, up to 12 % with their element level.
MsgCommTeam holdingGround(MsgCommTeam team);

// Whom the skills of both sides can summon. Every battle needs it: without a card here, a summoning
// skill brings nobody.
MsgCommSummon summonsOf(GameTables& tables, std::span<const MsgCommTeam> mine,
                        std::span<const MsgCommTeam> enemies);
MsgCommSummon summonsOf(GameTables& tables, const MsgCommTeam& mine, const MsgCommTeam& enemy);

// Enemies with their summons, drops and helpers of a row of the stage table.
void describeStage(GameTables& tables, const Row& stage, MsgSectionUnit& section);

// Those whom the opening fight's events name, in round 0 to 2, and whom they meet in each.
inline constexpr int kOpeningRounds = 3;
MsgCommTeam openingHeroes(GameTables& tables, int round);
std::vector<MsgCommTeam> openingEnemies(GameTables& tables);

}  // namespace plorx
