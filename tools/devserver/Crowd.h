#pragma once

#include <span>
#include <string>
#include <vector>

#include "msgcomm.pb.h"

namespace plorx {
class GameTables;
}

namespace plorx::devserver {

// One of the other players.
struct Person {
  int gid;
  int guild;              // counts from 1 in guilds(); 0 for none
  int power;              // of his team
  int totalPower;         // of all that he has, as a role's total_fight
  int away;               // seconds since he was last seen; 0 while he is online
  MsgOtherRoleInfo info;  // name, head, level, VIP, the guild's name
  MsgCommTeam team;       // five cards, his main character first, and one treasure
  std::string signature;
};

// The 200 other players: the same for everybody and at every start, from level 75 down to 3.
class Crowd {
 public:
  static constexpr int kSize = 200;
  // With the veteran, 24 members.
  static constexpr int kVeteransGuild = 1;

  // For tests, a few names try every screen instead of sounding well.
  Crowd(GameTables& tables, bool withHardNames);

  // The strongest first.
  const std::vector<Person>& all() const { return m_people; }
  // Null for a gid that is none of theirs.
  const Person* find(int gid) const;
  // Those whose teams are nearest to this power, the strongest first.
  std::vector<const Person*> near(int power, int count) const;
  std::vector<const Person*> membersOf(int guild) const;
  const std::vector<std::string>& guilds() const { return m_guilds; }
  static std::span<const char* const> hardNames();

 private:
  std::vector<std::string> m_guilds;
  std::vector<Person> m_people;
};

}  // namespace plorx::devserver
