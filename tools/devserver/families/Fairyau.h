#pragma once

#include <set>
#include <string>
#include <vector>

#include "devserver/Visit.h"
#include "msgfairyau.pb.h"

// The player's guild. Its funds and his contribution are the ledger's kGuildFunds and
// kContribution; whoever changes them, the client is told.
namespace plorx::devserver {

inline constexpr int kNoGuild = 700, kNoRight = 705;

// What the guild's own tasks count.
inline constexpr Deed kGoldFedToBeast{"goldFedToBeast"}, kDungeonFought{"dungeonFought"};

enum GuildPosition { kMember = 0, kElder = 7, kDeputy = 8, kLeader = 9 };
// What the leader can allow to deputies and elders.
enum class GuildRight { expel, notice, dungeon };
// The rows of the guild log's table.
enum class GuildNews {
  fed = 1,  // and the two after it, by the kind of feeding
  dungeonOpened = 4,
  dungeonCleared,
  founded,
  newLeader,
  promoted,
  demoted,
  left,
  expelled,
  joined,
};

// He has founded or joined one: what was kept of an earlier guild is void. The veteran's is entered
// in VeteranOwns.
struct GuildEntered {};
// A member is asked for his red points; each family adds its own.
struct GuildRedPoints {
  std::set<int>& kinds;
};

bool hasGuild(Visit& visit);
// These refuse with kNoGuild. Id, name, level and emblem are in its `fairyau_unit`; the id of one
// of the crowd's guilds is a Person's `guild`.
const MsgFairyauData& ownGuild(Visit& visit);
GuildPosition ownPosition(Visit& visit);
// The player among them, the leader first.
std::vector<MsgMemberList> guildMembers(Visit& visit);
int membersOnline(Visit& visit);
// And with kNoRight.
void needOffice(Visit& visit);
void needRight(Visit& visit, GuildRight right);

// Those of the crowd by id, with the player's own in its place or behind them.
std::vector<MsgFairyauList> allGuilds(Visit& visit);
// A line of the guild's log.
void noteInGuild(Visit& visit, GuildNews news, const std::string& name,
                 const std::string& otherName = "");
// Puts the guild into an answer of its own family.
void tellGuild(Visit& visit, MsgAnsFairyau& answer);

}  // namespace plorx::devserver
