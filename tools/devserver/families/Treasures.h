#pragma once

class MsgTrumpUnit;

namespace plorx::devserver {

class Dice;
class Visit;

// Every treasure of the table has an entry, active or not; null for any other id.
MsgTrumpUnit* treasureOf(Visit& visit, int id);
// Works out attributes, skills and power anew. After every change of level or growth.
void remakeTreasure(Visit& visit, MsgTrumpUnit& treasure);

constexpr int kFirstFragment = 30001, kLastFragment = 30037;
// One of these fragments, but none of a combination, which has no use for them.
int drawFragment(Dice& dice, int first = kFirstFragment, int last = kLastFragment);

}  // namespace plorx::devserver
