#pragma once

class MsgTrumpUnit;

namespace plorx::devserver {

class Visit;

// Every treasure of the table has an entry, active or not; null for any other id.
MsgTrumpUnit* treasureOf(Visit& visit, int id);
// Works out attributes, skills and power anew. After every change of level or growth.
void remakeTreasure(Visit& visit, MsgTrumpUnit& treasure);

}  // namespace plorx::devserver
