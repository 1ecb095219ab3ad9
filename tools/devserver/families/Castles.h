#pragma once

#include <string>

#include "devserver/families/Notices.h"
#include "devserver/Visit.h"

class MsgAnsCastle;

// The territory war, for its three files: Castles.cpp has the timetable and who owns what,
// CastleFights.cpp the fights and CastleDefence.cpp the guild's own walls.
namespace plorx::devserver {

inline constexpr int kCastles = 10;
inline constexpr int kWarNotBegun = 730, kWarOver = 731;

enum class War { contest, guildWar };
enum class WarPhase { before, running, settling };
WarPhase phaseOf(Visit& visit, War war);
// That of the contest; all others are the guild war's.
int openCastle(Visit& visit);

// Guild ids, 0 for none. Both refuse what is no castle.
int& ownerOf(Visit& visit, int castle);
int& attackerOf(Visit& visit, int castle);
// Refuses without a guild.
int ownGuildId(Visit& visit);
Row castleRow(Visit& visit, int castle);

// What owning a castle gives each member of the guild: the rows of the privileges' table.
enum class CastleRight {
  caveYield = 1,  // per mille
  caveTokens,
  staminaPurchases,
  sweepTokens,
  energyPurchases,
  arenaWithoutWait,
  eliteAttempts,
  elitePurchases,
  dungeonForFree,
  dungeonChallenges,
  treeUses,
  stageSilver,  // per mille
  cauldronUses,
  spiritPower,  // per mille
};
// That of all his guild's castles together; 0 without one.
int castleRight(Visit& visit, CastleRight right);

// What the player has done at a castle in the war that is not settled yet.
struct Assault {
  int& stage;  // how many of its walls and beasts have fallen
  int& lost;   // health, of the one that stands now
  int& harm;
  int& level;  // of its enemies: his own when he first met them
};
Assault assaultOn(Visit& visit, int castle);
int beastHealth(Visit& visit, int castle);
// A castle of the guild war has so many walls before its beast.
inline constexpr int kWallsToBreak = 2;

// A line of the battle report, from a row of the notices.
enum CastleNews { kCastleTaken = 24, kWallBroken = 29 };
void reportNews(Visit& visit, CastleNews news, const std::string& guild, int castle, int time);

// His cooldown and his attack team.
void tellAttacker(Visit& visit, MsgAnsCastle& answer);

}  // namespace plorx::devserver
