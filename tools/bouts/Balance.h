#pragma once

#include <iosfwd>

namespace plorx::bouts {

class Field;

// Fights the campaign on auto fight with the team that a player has by then, and tells for each
// chapter how it went. `every` 5 takes each fifth stage. False when a stage is too hard, too easy,
// too short or too long, or asks for a power that its team does not have.
bool playCampaign(Field& field, int every, std::ostream& out);
// The level from which on each stage is won, and a team's power by then; of one chapter or, with 0,
// of all.
void tellLevels(Field& field, int chapter, std::ostream& out);

}  // namespace plorx::bouts
