#pragma once

class MsgCardUnit;
class MsgSectionUnit;
class MsgTrumpUnit;

namespace plorx {

class GameTables;
class Row;

// A fighter of the unit table at this level. The table knows skills and place; the values are ours.
MsgCardUnit makeCard(GameTables& tables, int unit, int level);
MsgTrumpUnit makeTreasure(GameTables& tables, int id, int level, int growth);
// Adds the enemies, drops and silver of a row of the stage table.
void describeStage(GameTables& tables, const Row& row, MsgSectionUnit& section);

}  // namespace plorx
