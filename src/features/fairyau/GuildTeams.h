#pragma once

class MsgCopyTeam;

namespace plorx {

// Cards, treasure and rune of a team, for a request.
MsgCopyTeam teamOf(int kind, int side);
// The team that the setup has just made for a fight of the guild. The setup has no place for a rune
// there: once runes are open, the first of the list becomes that of the battle, and the campaign's
// if it has none.
MsgCopyTeam equipAttackTeam();
// The other way: what the server remembers becomes the saved team. One without cards changes
// nothing.
void keepTeam(int kind, int side, const MsgCopyTeam& team);

}  // namespace plorx
