#pragma once

class MsgAnsCastle;
class MsgCastleProgress;

namespace plorx {

struct BattleSetup;
class LevelData;

// A castle as a stage: its map, its beast and its rewards.
LevelData stageOfCastle(int castle);

// The fight that the answer to an attack team describes, in a war of FairyauCastleData::War.
BattleSetup castleFightOf(const MsgAnsCastle& answer, int war, int castle);
// Enters that of the last answer, with the team that the server has just taken.
void startCastleFight(int war, int castle);
// All three kinds of fight lead back to the territory's map.
void provideCastleRoads();

// Not against the players that follow the contest's beast.
bool mayAutoBattle(const MsgCastleProgress& progress);

}  // namespace plorx
