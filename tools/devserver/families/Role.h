#pragma once

#include <string>

class MsgAnsTeamLevel;
class MsgRoleInfo;

namespace plorx {
class GameTables;
}

namespace plorx::devserver {

class Visit;

inline constexpr int kVeteranLevel = 60;
// How fast something grows, and up to what. The role tells it to the client, and follows the rules
// as they are now, not as they were when it was made.
struct Rate {
  int unit, limit, interval;

  template <class Tick>
  void tell(Tick& tick) const {
    tick.set_restore_unit(unit);
    tick.set_restore_limit(limit);
    tick.set_time_interval(interval);
  }
};

// Action points grow back up to this.
inline constexpr int kMovePowerLimit = 20;
inline constexpr int kMovePowerLess = 1302;  // the refusal without any

// The unit that stands for a role: one for each element and sex.
constexpr int mainCardOf(int element, bool male) { return element + (male ? 0 : 5); }

// Refuses none at all, one that is too long, and one with a break.
void checkRoleName(const std::string& name);

int experienceToLeave(GameTables& tables, int level);
// With no experience towards the next one, and without a level-up's gifts.
void setTeamLevel(Visit& visit, int level);
MsgAnsTeamLevel teamLevelOf(const MsgRoleInfo& role, int oldLevel);

}  // namespace plorx::devserver
