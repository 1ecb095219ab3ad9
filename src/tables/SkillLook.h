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

}  // namespace plorx
