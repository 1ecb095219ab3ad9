#pragma once

#include <iosfwd>

namespace plorx::bouts {

class Field;

// Lets random teams of one level, with equal gear, fight in the arena, and tells what each hero,
// protagonist and treasure is worth: how often a side wins when he replaces an average one in a
// fight that is even otherwise, with the standard error, in per cent.
void tellWorth(Field& field, int level, int fights, int processes, std::ostream& out);

}  // namespace plorx::bouts
