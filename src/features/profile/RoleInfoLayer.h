#pragma once

#include "widgets/Screen.h"

namespace plorx {

// The player's own page: name, signature, level and guild, and the way to titles and settings.
class RoleInfoLayer : public Screen {
 public:
  RoleInfoLayer();

 private:
  void showRole() const;
  void showGuild() const;
  void sign(const std::string& signature);
  void openSettings();
  void askToLeaveGuild();

  const Vec2 m_settingsPlace;  // beside the way out of a guild
};

}  // namespace plorx
