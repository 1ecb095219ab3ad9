#pragma once

#include <string>
#include <string_view>

namespace plorx {

class GameTables;

// The sign on a skill's picture and the element of its ground, "frost_3": a drawing of
// res/drawings/skills.xml, "" for an unknown picture. The sign follows from what the skill's row
// does. The skills of one card have different ones: where two do the same, the later takes what
// tells it second best.
std::string signOfSkill(GameTables& tables, std::string_view picture);

// Whether a target strategy may choose several fighters, which broad signs tell.
bool choosesSeveral(int strategy);

}  // namespace plorx
