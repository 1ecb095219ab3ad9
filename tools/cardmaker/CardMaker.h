#pragma once

class MsgCardUnit;

namespace plorx {

class GameTables;

// A fighter of the unit table at this level. The table knows skills and place; the values are ours.
MsgCardUnit makeCard(GameTables& tables, int unit, int level);

}  // namespace plorx
