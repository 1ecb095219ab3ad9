#pragma once

namespace plorx {

// What store channels want to know of the role. Each has its own form; most want nothing.
enum class RoleMoment {
  Registered,     // a new role was accepted
  LoggedIn,       // the game server has let it in
  LevelAnswered,  // the server told the team level, changed or not
  Entered,        // all its data is there
  LeftBySettings,
};

void reportRole(RoleMoment moment);

}  // namespace plorx
