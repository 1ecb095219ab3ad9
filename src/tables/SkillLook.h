#pragma once

#include <string>

namespace plorx {

class GameTables;

// What the player sees and hears of a skill.
struct SkillLook {
  std::string name;
  std::string shortDesc;            // in markup
  std::string icon;                 // a picture file
  std::string action;               // the figure's movement; "" when it has none
  std::string castSound, hitSound;  // "" for none
  bool active = false;              // released by the player
};

SkillLook readSkillLook(GameTables& tables, int skillId);
// The long description, in markup, with the numbers of that level, a count (%d) without its
// fraction; "" when the skill has none.
std::string getJiNengMiaoShu(GameTables& tables, int skillId, int level);

}  // namespace plorx
