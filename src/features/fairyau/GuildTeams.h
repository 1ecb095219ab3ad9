#pragma once

class MsgCopyTeam;

namespace plorx {

// Cards, treasure and rune of a team, for a request.
MsgCopyTeam teamOf(int kind, int side);
// The same for a fight of the guild, whose team setup has no place for a rune: without one, and
// once runes are open, it takes the first of the list. A rune chosen for the campaign stays.
MsgCopyTeam attackTeamOf(int kind);
// The other way: what the server remembers becomes the saved team. One without cards changes
// nothing.
void keepTeam(int kind, int side, const MsgCopyTeam& team);

}  // namespace plorx
