#pragma once

class MsgCardUnit;

namespace plorx {
class GameTables;
}

namespace plorx::devserver {

// A fighter as the unit table describes it, at this level.
MsgCardUnit makeCard(GameTables& tables, int unit, int level);

}  // namespace plorx::devserver
