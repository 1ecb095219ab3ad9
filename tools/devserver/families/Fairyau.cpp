// The guild itself: finding, founding, members, management and log. It lives in the player's file;
// of its members that keeps only gid, position and contribution, the crowd knows the rest.
#include "devserver/families/Fairyau.h"

#include "devserver/Crowd.h"
#include "devserver/families/OtherInfo.h"
#include "devserver/families/Teams.h"
#include "devserver/Family.h"
#include "engine/base/Guard.h"
#include "net/WrittenTexts.h"
#include "tables/columns/Fairyau.h"

namespace plorx::devserver {
namespace {

using namespace errorcodes;

// The values come in as the request's `opt`, by which `addFairyau` picks the handler, and
// `pushInfo` sends `kInfo` in unasked news. The second enum goes on at 10 and leaps to 19 for the
// log.
enum Opt { kInfo = 1, kCreate, kSearch, kJoin, kMembers, kAppoint, kExpel, kSettle, kLevelUp };
enum { kSettings = 10, kNotice, kRights, kLog = 19, kQuit, kRedList };
// Refusals, next to `kNoGuild` (700) and `kNoRight` (705) of the header: these run from 701 to
// 704, the next line's are 709, 710, 714 and 715.
enum { kHasGuild = 701, kNoSuchGuild, kFull, kNameTaken };
enum { kLeaderStays = 709, kHighestLevel, kLevelTooLow = 714, kPlayerTooLow };
// The first two values of a guild's join limit. A higher one is the team level from which a player
// gets in at once.
enum { kClosed, kByApplication };

// The list of open rights holds `kRightsOfRank` entries for deputies, then as many for elders, six
// in all.
constexpr int kFoundingPrice = 500, kTopLevel = 15, kRightsOfRank = 3, kLongestLog = 60;
constexpr int kRedApplications = 3;

// The crowd's guilds, by id.
struct Standing {
  // `rule` is the join limit: closed, by application, or a least team level.
  int level, rule;
  bool full = false;
};
// The guild with id n stands at index n - 1. So {7, 35} is guild 5: level 7, open at once from
// team level 35. Guild 6 is shown as full.
constexpr Standing kStandings[] = {{5, kByApplication},
                                   {11, kClosed},
                                   {8, kByApplication},
                                   {6, 2},
                                   {7, 35},
                                   {4, 2, true},
                                   {3, 2},
                                   {3, 18},
                                   {2, kByApplication},
                                   {2, 50},
                                   {2, 2},
                                   {2, 2}};
// The crowd needs at least as many guild names, since `crowdGuild` fetches one for each id with
// `at`, which throws beyond the end.
constexpr int kCrowdGuilds = std::size(kStandings);

// Level 5 has room for 30 members.
int roomAt(int level) { return 20 + 2 * level; }
// What the step up from this level costs: 50000 from level 5. `enter` also derives a joined
// guild's first funds from it.
int priceAt(int level) { return 10000 * level; }

// --- the record ---

MsgAnsFairyau& recordOf(Visit& visit) {
  // Whatever reaches the record through here is refused with `kNoGuild` for a player without a
  // guild. `enter` therefore takes the state directly, as it runs before there is one.
  need(hasGuild(visit), kNoGuild);
  return visit.state<MsgAnsFairyau>();
}

MsgFairyauData& guildOf(Visit& visit) { return *recordOf(visit).mutable_fairyau_data(); }

// Null if nobody in the guild has that gid; `otherMember` turns that into a refusal.
MsgMemberList* memberOf(Visit& visit, int gid) {
  return findIn(*recordOf(visit).mutable_member_list(), &MsgMemberList::gid, gid);
}

// His guild has a leader and himself, unless his file is damaged.
template <class Key>
MsgMemberList& theMember(Visit& visit, Key key, int value) {
  // Looks by any field, such as gid or position. A miss is no fault of the request, so it throws
  // instead of refusing.
  MsgMemberList* member = findIn(*recordOf(visit).mutable_member_list(), key, value);
  if (!member) throw ScriptError("the guild of " + visit.role().nick_name() + " lacks a member");
  return *member;
}

MsgMemberList& ownMember(Visit& visit) {
  return theMember(visit, &MsgMemberList::gid, visit.gid());
}

// The player himself isn't found in the crowd, so a gid unknown there yields his own name.
std::string nameOf(Visit& visit, int gid) {
  const Person* person = visit.crowd().find(gid);
  return person ? person->info.nick_name() : visit.role().nick_name();
}

// Works on a copy: names, levels and heads are filled in for the answer and don't get into the
// record.
MsgMemberList described(Visit& visit, MsgMemberList member) {
  // Generic, since it serves both a crowd person's info and the player's role. `away` is the time
  // since the last visit, 0 for one who is online.
  const auto describe = [&](const auto& role, int away) {
    member.set_nick_name(role.nick_name());
    member.set_team_level(role.team_level());
    member.set_head_id(role.head());
    member.set_vip_level(role.vip_level());
    member.set_online_flag(away == 0);
    member.set_logout_time(visit.now - away);
  };
  const Person* person = visit.crowd().find(member.gid());
  if (person) {
    describe(person->info, person->away);
  } else {
    describe(visit.role(), 0);
    // His contribution is kept in the ledger; the figure in his member entry stays at the 0 it was
    // given on entering.
    member.set_devote(visit.amount(kContribution));
  }
  const MsgCommTeam team = person ? person->team : fullTeam(visit, bestTeam(visit));
  showHeads(member, team);
  return member;
}

// Appends, so order is kept. `enter` adds the player to an empty list first, and `letOthersAct`
// counts on finding him at index 0.
void addMember(Visit& visit, int gid, GuildPosition position, int contribution = 0) {
  MsgMemberList& member = *recordOf(visit).add_member_list();
  member.set_gid(gid);
  member.set_position(position);
  member.set_devote(contribution);
}

// Brings up to date what follows from the members, the ledger and the day.
MsgFairyauData& refresh(Visit& visit) {
  // None of these values needs upkeep where members or levels change, as they are worked out anew
  // here before being told or checked. Purses are left to `syncPurses`.
  const auto& members = recordOf(visit).member_list();
  MsgFairyauData& guild = guildOf(visit);
  MsgFairyauList& unit = *guild.mutable_fairyau_unit();
  // Throws if no member is leader, so whatever changes positions or removes members has to leave
  // one.
  unit.set_chief_name(nameOf(visit, theMember(visit, &MsgMemberList::position, kLeader).gid()));
  unit.set_now_num(members.size());
  unit.set_count_num(roomAt(unit.level()));
  guild.set_fairyau_icon(unit.fairyau_icon());
  guild.set_rise_fairyau(priceAt(unit.level()));
  guild.set_member_flag(ownPosition(visit));
  // Set for the rest of the day on which he quit a guild, also in a new one.
  guild.set_module_limit_flag(visit.today("fairyau.left"));
  return guild;
}

// Funds and contribution stand in the record as the client has last been told them.
void syncPurses(Visit& visit) {
  // Copies ledger to record. `pushChangedPurses` later compares the two to see whether the
  // client's figures are stale.
  guildOf(visit).set_fairyau_money(visit.amount(kGuildFunds));
  guildOf(visit).set_my_devote(visit.amount(kContribution));
}

// Runs on `Settling`. An answer that went through `tellGuild` has already synced the record, so
// the same change isn't sent twice.
void pushChangedPurses(Visit& visit) {
  if (!hasGuild(visit)) return;
  const MsgFairyauData& told = guildOf(visit);
  if (told.fairyau_money() == visit.amount(kGuildFunds) &&
      told.my_devote() == visit.amount(kContribution)) {
    return;
  }
  MsgAnsFairyau news;
  tellGuild(visit, news);
  visit.also(msgType_Fairyau, news);
}

// Empties the purse before filling it, so the ledger ends at exactly `funds`, whatever an earlier
// guild left.
void setFunds(Visit& visit, int funds) {
  visit.take(kGuildFunds, visit.amount(kGuildFunds));
  visit.give(kGuildFunds, funds);
}

// --- finding one ---

MsgFairyauList crowdGuild(Visit& visit, int id) {
  // `id` must lie between 1 and `kCrowdGuilds`, as it indexes the table unchecked; `join` tests it
  // beforehand. The guild must also have a member in the crowd, whose first is named as chief.
  constexpr int kEmblems = 6;
  const Standing& standing = kStandings[id - 1];
  const std::vector<const Person*> people = visit.crowd().membersOf(id);
  MsgFairyauList unit;
  unit.set_fairyau_id(id);
  unit.set_name(visit.crowd().guilds().at(static_cast<size_t>(id - 1)));
  unit.set_chief_name(people.front()->info.nick_name());
  unit.set_level(standing.level);
  unit.set_now_num(static_cast<int>(people.size()));
  // A full guild gets as many places as it has members, so that `join` finds none free.
  unit.set_count_num(standing.full ? unit.now_num() : roomAt(standing.level));
  // Once the fifth order has been given, each of these guilds takes applications, even the closed
  // one.
  unit.set_join_level_limit(visit.number("fairyau.selective") ? int{kByApplication}
                                                              : standing.rule);
  // Emblems go round from 1 to 6: guild 6 has 6, guild 7 has 1 again.
  unit.set_fairyau_icon(1 + (id - 1) % kEmblems);
  return unit;
}

// With the crowd's members of that id, the strongest in office.
void enter(Visit& visit, const MsgFairyauList& unit, GuildPosition position) {
  // The one way into a guild, for joining, founding and the veteran. The old record is wiped, then
  // `in_fairyau` is set before the first `guildOf`, which would refuse without it.
  MsgAnsFairyau& record = visit.state<MsgAnsFairyau>();
  record.Clear();
  record.set_in_fairyau(1);
  // An application still waiting is dropped, or `acceptApplication` would later move him out of
  // the guild he has just entered or founded.
  visit.number("fairyau.appliedTo") = 0;
  visit.role().set_fairyau_name(unit.name());
  *guildOf(visit).mutable_fairyau_unit() = unit;
  // In the order of `GuildRight`, deputies first: they may do all three things, elders only expel.
  for (const int granted : {1, 1, 1, 1, 0, 0}) guildOf(visit).add_open_right(granted);

  constexpr GuildPosition kOffices[] = {kLeader, kDeputy, kDeputy, kElder};
  // The comparison gives 1 if the player leads, which skips the leader's office: the strongest of
  // the crowd then becomes deputy. Otherwise it is 0 and the strongest leads.
  size_t office = position == kLeader;
  addMember(visit, visit.gid(), position);
  const std::vector<const Person*> people = visit.crowd().membersOf(unit.fairyau_id());
  for (const Person* person : people) {
    // The dice are seeded with the gid, so a person's contribution comes out the same on each
    // entry. At team level 40 it is 40 times a roll between 20 and 90.
    addMember(visit, person->gid, office < std::size(kOffices) ? kOffices[office++] : kMember,
              person->info.team_level() * Dice({person->gid}).between(20, 90));
  }
  // A joined guild of level 5 starts with 25000; a founded one, with nobody from the crowd, starts
  // with nothing.
  setFunds(visit, people.empty() ? 0 : priceAt(unit.level()) / 2);
  syncPurses(visit);
  // Raised last, so that listeners find members, rights and purses complete.
  visit.raise(GuildEntered{});
}

void admit(Visit& visit, int id) {
  enter(visit, crowdGuild(visit, id), kMember);
  noteInGuild(visit, GuildNews::joined, visit.role().nick_name());
}

// With a guild the client gets its data; without one, the price of founding and the guilds to
// choose from.
void tellInfo(Visit& visit, const MsgReqFairyau&, MsgAnsFairyau& answer) {
  if (hasGuild(visit)) return tellGuild(visit, answer);
  answer.set_in_fairyau(0);
  answer.set_create_consume(kFoundingPrice);
  for (const MsgFairyauList& unit : allGuilds(visit)) *answer.add_fairyau_list() = unit;
}

void search(Visit& visit, const MsgReqFairyau& request, MsgAnsFairyau& answer) {
  for (const MsgFairyauList& unit : allGuilds(visit)) {
    // An empty search text is found in each name and so lists all guilds.
    if (unit.name().find(request.fairyau_name()) == std::string::npos) continue;
    *answer.add_fairyau_list() = unit;
  }
}

void checkEmblem(Visit& visit, int emblem, int level) {
  const Row row = visit.tables().getFairyauHeadCSVFile().getRowDataByKey(emblem);
  // Tested before the row is read: an emblem missing from the table is refused as a bad value, one
  // above the guild's level with its own code.
  need(bool(row), ERROR_PARAM_VALUE_INVALID);
  need(row.whole(HEAD_LEVEL_NEED) <= level, kLevelTooLow);
}

void found(Visit& visit, const MsgReqFairyau& request, MsgAnsFairyau&) {
  const std::string& name = request.fairyau_name();
  need(!hasGuild(visit), kHasGuild);
  need(!name.empty() && fits(name, kGuildName), ERROR_PARAM_VALUE_INVALID);
  need(!contains(visit.crowd().guilds(), name), kNameTaken);
  // A new guild has level 1, so only emblems open at that level will do.
  checkEmblem(visit, request.fairyau_icon(), 1);
  visit.take(kGold, kFoundingPrice);
  // The counter is raised before it is added: the first founded guild gets 12 + 1 + 1 = 14, the
  // next 15. No such id falls among the crowd's.
  MsgFairyauList unit;
  // Another one than any before, which may have left castles.
  unit.set_fairyau_id(kCrowdGuilds + 1 + ++visit.number("fairyau.founded"));
  unit.set_name(name);
  unit.set_level(1);
  unit.set_join_level_limit(kByApplication);
  unit.set_fairyau_icon(request.fairyau_icon());
  enter(visit, unit, kLeader);
  noteInGuild(visit, GuildNews::founded, visit.role().nick_name());
}

void join(Visit& visit, const MsgReqFairyau& request, MsgAnsFairyau&) {
  const int id = request.fairyau_id();
  need(!hasGuild(visit), kHasGuild);
  // Has to come before `crowdGuild`, which would read outside the table for other ids.
  need(id >= 1 && id <= kCrowdGuilds, kNoSuchGuild);
  const MsgFairyauList unit = crowdGuild(visit, id);
  need(unit.join_level_limit() != kClosed, kNoRight);
  need(unit.now_num() < unit.count_num(), kFull);
  if (unit.join_level_limit() == kByApplication) {
    // Only one application is kept: a later one overwrites guild and time. The answer says nothing
    // of admission, which comes with `acceptApplication`.
    visit.number("fairyau.appliedTo") = id;
    visit.number("fairyau.appliedAt") = visit.now;
    return;
  }
  need(visit.role().team_level() >= unit.join_level_limit(), kPlayerTooLow);
  admit(visit, id);
}

void acceptApplication(Visit& visit) {
  const int id = visit.number("fairyau.appliedTo");
  // 0 means that no application waits. A minute after applying he is admitted, and `enter` resets
  // the number, so it happens once.
  if (id != 0 && visit.now >= visit.moment("fairyau.appliedAt") + kMinute) admit(visit, id);
}

// Clearing the record also clears `in_fairyau`, so from here on `hasGuild` is false and `recordOf`
// refuses. Contribution is left alone; only `quit` takes it.
void leave(Visit& visit) {
  recordOf(visit).Clear();
  visit.role().clear_fairyau_name();
  setFunds(visit, 0);
}

void quit(Visit& visit, const MsgReqFairyau&, MsgAnsFairyau&) {
  // A leader can go only when he is the sole member. For others to remain, he must first hand over
  // with `appoint`.
  need(ownPosition(visit) != kLeader || recordOf(visit).member_list_size() == 1, kLeaderStays);
  leave(visit);
  visit.take(kContribution, visit.amount(kContribution));  // of which he has been warned
  // Read by `refresh` and `tellRedList`. Being expelled or seeing the guild dissolved doesn't set
  // it.
  visit.today("fairyau.left") = 1;
}

// Sent without a request, hence the `opt` set by hand. `tellInfo` chooses the content, so this
// serves both after a loss of the guild and within it.
void pushInfo(Visit& visit) {
  MsgAnsFairyau news;
  news.set_opt(kInfo);
  tellInfo(visit, {}, news);
  visit.also(msgType_Fairyau, news);
}

// What others do in his guild, if he has one.
void letOthersAct(Visit& visit, Rules::Arguments deed) {
  // The numbers a user types for the order, as listed in its text in `addFairyau`.
  enum { MemberLeaves = 1, Dissolved, Expelled, Replaced, Selective };
  // Concerns the crowd's guilds, so it is set before the test that ends the order for a player
  // without a guild.
  if (deed[0] == Selective) visit.number("fairyau.selective") = 1;
  if (!hasGuild(visit)) return;
  auto& members = *recordOf(visit).mutable_member_list();  // he is the first
  switch (deed[0]) {
    case MemberLeaves:
      // The last in the list goes. This also spares a player who is alone, as he is then the
      // leader.
      if (members.rbegin()->position() != kLeader) {  // or the guild would have none
        noteInGuild(visit, GuildNews::left, nameOf(visit, members.rbegin()->gid()));
        members.RemoveLast();
      }
      return pushInfo(visit);
    case Dissolved:
      leave(visit);
      return pushInfo(visit);
    case Expelled:  // nobody tells him, nor that another has his office
      return leave(visit);
    case Replaced:
      // With nobody else there, no one could take over. Otherwise the member listed right after
      // the player becomes leader.
      if (members.size() == 1) return;
      members[0].set_position(kMember);
      members[1].set_position(kLeader);
      return;
    case Selective:
      return;
    default:
      refuse(RET_INVALID_PARAM);
  }
}

// --- members ---

void tellMembers(Visit& visit, const MsgReqFairyau&, MsgAnsFairyau& answer) {
  for (const MsgMemberList& member : guildMembers(visit)) *answer.add_member_list() = member;
  // `leadGuild` stores applicants with nothing but their gid; `described` supplies the rest.
  for (const MsgMemberList& applicant : recordOf(visit).apply_list()) {
    *answer.add_apply_list() = described(visit, applicant);
  }
}

// Refuses the player's own gid too, so he can neither appoint nor expel himself.
MsgMemberList& otherMember(Visit& visit, int gid) {
  MsgMemberList* member = memberOf(visit, gid);
  need(member && gid != visit.gid(), ERROR_PARAM_VALUE_INVALID);
  return *member;
}

// The log line names the one who acts first and the one concerned second.
void noteDeed(Visit& visit, GuildNews news, int gid) {
  noteInGuild(visit, news, visit.role().nick_name(), nameOf(visit, gid));
}

void appoint(Visit& visit, const MsgReqFairyau& request, MsgAnsFairyau& answer) {
  const int position = request.position();
  need(ownPosition(visit) == kLeader, kNoRight);
  // Elder isn't among the ranks that can be given.
  need(position == kLeader || position == kDeputy || position == kMember,
       ERROR_PARAM_VALUE_INVALID);
  // The successor is set before the player steps down to member. `tellGuild` at the end needs a
  // leader, as `refresh` looks one up.
  otherMember(visit, request.member_gid()).set_position(position);
  if (position == kLeader) ownMember(visit).set_position(kMember);
  // The log's only line of a new leader says that the old one has left the guild.
  if (position != kLeader) {
    noteDeed(visit, position == kDeputy ? GuildNews::promoted : GuildNews::demoted,
             request.member_gid());
  }
  tellGuild(visit, answer);
}

void expel(Visit& visit, const MsgReqFairyau& request, MsgAnsFairyau& answer) {
  const int gid = request.member_gid();
  needRight(visit, GuildRight::expel);
  // Holders of an office can't be expelled, not even by the leader; he has to demote them first.
  need(otherMember(visit, gid).position() == kMember, kNoRight);
  removeFrom(*recordOf(visit).mutable_member_list(), [gid](auto& one) { return one.gid() == gid; });
  // The name comes from the crowd, so it can still be found after the entry is gone.
  noteDeed(visit, GuildNews::expelled, gid);
  tellGuild(visit, answer);
}

void settle(Visit& visit, const MsgReqFairyau& request, MsgAnsFairyau& answer) {
  const int gid = request.member_gid();
  needOffice(visit);
  auto& applicants = *recordOf(visit).mutable_apply_list();
  need(findIn(applicants, &MsgMemberList::gid, gid), ERROR_PARAM_VALUE_INVALID);
  // The application is used up by either answer; any result but 1 turns the applicant away.
  removeFrom(applicants, [gid](auto& one) { return one.gid() == gid; });
  if (request.apply_result() == 1) {
    // `ownGuild` recounts members and room, so the test for a free place uses current numbers.
    const MsgFairyauList& unit = ownGuild(visit).fairyau_unit();
    need(unit.now_num() < unit.count_num(), kFull);
    addMember(visit, gid, kMember);
    noteInGuild(visit, GuildNews::joined, nameOf(visit, gid));
  }
  tellGuild(visit, answer);
}

// --- management ---

void levelUp(Visit& visit, const MsgReqFairyau&, MsgAnsFairyau& answer) {
  needOffice(visit);
  MsgFairyauList& unit = *guildOf(visit).mutable_fairyau_unit();
  need(unit.level() < kTopLevel, kHighestLevel);
  // Paid at the price of the present level, before it rises: from 4 to 5 costs 40000. `tellGuild`
  // then works out the new room and the next price.
  visit.take(kGuildFunds, priceAt(unit.level()));
  unit.set_level(unit.level() + 1);
  tellGuild(visit, answer);
}

void changeSettings(Visit& visit, const MsgReqFairyau& request, MsgAnsFairyau& answer) {
  needOffice(visit);
  MsgFairyauList& unit = *guildOf(visit).mutable_fairyau_unit();
  checkEmblem(visit, request.fairyau_icon(), unit.level());
  // 0 closes the guild, 1 asks for applications, and anything higher is the team level needed.
  need(request.join_level_limit() >= 0, ERROR_PARAM_VALUE_INVALID);
  unit.set_fairyau_icon(request.fairyau_icon());
  unit.set_join_level_limit(request.join_level_limit());
  tellGuild(visit, answer);
}

void changeNotice(Visit& visit, const MsgReqFairyau& request, MsgAnsFairyau& answer) {
  needRight(visit, GuildRight::notice);
  need(fits(request.fairyau_notice(), kGuildNotice), ERROR_PARAM_VALUE_INVALID);
  guildOf(visit).set_fairyau_notice(request.fairyau_notice());
  tellGuild(visit, answer);
}

void changeRights(Visit& visit, const MsgReqFairyau& request, MsgAnsFairyau& answer) {
  need(ownPosition(visit) == kLeader, kNoRight);
  // `needRight` reads this list by index up to 5, so a shorter one must not get in.
  need(request.open_right_size() == 2 * kRightsOfRank, ERROR_PARAM_VALUE_INVALID);
  *guildOf(visit).mutable_open_right() = request.open_right();
  tellGuild(visit, answer);
}

// --- log and red points ---

void noteAt(Visit& visit, int time, GuildNews news, const std::string& name,
            const std::string& otherName) {
  // Lines are appended and so must be noted oldest first. The 61st pushes out the oldest.
  auto& log = *recordOf(visit).mutable_log_list();
  MsgFairyauLog& line = *log.Add();
  line.set_time(time);
  line.set_id(static_cast<int>(news));
  line.set_name(name);
  line.set_role_name(otherName);
  if (log.size() > kLongestLog) log.erase(log.begin());
}

void tellLog(Visit& visit, const MsgReqFairyau&, MsgAnsFairyau& answer) {
  const auto& log = recordOf(visit).log_list();
  // Copied in reverse: the client gets the newest line first.
  answer.mutable_log_list()->Add(log.rbegin(), log.rend());
  dateBack(visit, *answer.mutable_log_list());
}

// Asked every few seconds, also by those who have no guild: it never refuses.
void tellRedList(Visit& visit, const MsgReqFairyau&, MsgAnsFairyau& answer) {
  if (!hasGuild(visit)) return;
  // Listeners to `GuildRedPoints` add their kinds to this set through the reference. Being a set,
  // it sends each kind once and in ascending order.
  std::set<int> kinds;
  if (ownPosition(visit) != kMember && !recordOf(visit).apply_list().empty()) {
    kinds.insert(kRedApplications);
  }
  // On the day on which he has left another guild all that the others stand for is closed to him.
  if (visit.today("fairyau.left") == 0) visit.raise(GuildRedPoints{kinds});
  answer.mutable_red_list()->Add(kinds.begin(), kinds.end());
}

// --- the veteran ---

void leadGuild(Visit& visit) {
  constexpr int kApplicants = 3;
  enter(visit, crowdGuild(visit, Crowd::kVeteransGuild), kLeader);
  guildOf(visit).set_fairyau_notice("每日喂养神兽，勿忘仙盟副本。领地战开启时请各位仙友准时参战！");
  // Replaces the funds that `enter` has given. The purses have to be synced again below, as the
  // record still holds the earlier figures.
  setFunds(visit, 200000);
  visit.give(kContribution, 5000);
  syncPurses(visit);
  for (const Person& person : visit.crowd().all()) {
    // Picks the first three people of the crowd who have no guild.
    if (person.guild != 0 || recordOf(visit).apply_list_size() == kApplicants) continue;
    recordOf(visit).add_apply_list()->set_gid(person.gid);
  }

  // Who has left belongs to another one by now.
  const auto nameIn = [&visit](int guild, size_t place) {
    return visit.crowd().membersOf(guild)[place]->info.nick_name();
  };
  const auto mate = [&](size_t place) { return nameIn(Crowd::kVeteransGuild, place); };
  const auto gone = [&](size_t place) { return nameIn(Crowd::kVeteransGuild + 1, place); };
  const std::string own = visit.role().nick_name();
  const std::string chapter =
      visit.tables().getFairyauChapterCSVFile().getRowData(0)->text(FCHAPTER_NAME);
  using enum GuildNews;
  const struct {
    GuildNews news;
    std::string name, otherName;
  } past[] = {
      {founded, gone(0), ""},       {joined, mate(5), ""},        {promoted, gone(0), mate(0)},
      {dungeonOpened, chapter, ""}, {newLeader, gone(0), own},    {demoted, own, mate(3)},
      {left, gone(1), ""},          {expelled, own, gone(2)},     {dungeonCleared, chapter, ""},
      {fed, mate(9), ""},           {GuildNews{2}, mate(10), ""}, {GuildNews{3}, mate(11), ""}};
  // Twelve lines, 5 hours 3 minutes apart: the first is 56 hours old, the last 55 h 33 min later,
  // 27 minutes ago.
  for (int time = visit.now - 56 * kHour; const auto& [news, name, otherName] : past) {
    noteAt(visit, time, news, name, otherName);
    time += 5 * kHour + 3 * kMinute;
  }
}

}  // namespace

bool hasGuild(Visit& visit) { return visit.state<MsgAnsFairyau>().in_fairyau() == 1; }

// Recalculates on each call and returns the stored record itself, not a copy.
const MsgFairyauData& ownGuild(Visit& visit) { return refresh(visit); }

GuildPosition ownPosition(Visit& visit) {
  return static_cast<GuildPosition>(ownMember(visit).position());
}

std::vector<MsgMemberList> guildMembers(Visit& visit) {
  std::vector<MsgMemberList> members;
  for (const MsgMemberList& member : recordOf(visit).member_list()) {
    members.push_back(described(visit, member));
  }
  // Positions are numbered by rank, from 9 for the leader to 0 for a plain member, so descending
  // order suffices. Being stable, the sort keeps the player ahead of others of his rank.
  std::ranges::stable_sort(members, std::greater(), &MsgMemberList::position);
  return members;
}

int membersOnline(Visit& visit) {
  return static_cast<int>(std::ranges::count_if(recordOf(visit).member_list(), [&](auto& member) {
    const Person* person = visit.crowd().find(member.gid());
    // Whoever the crowd doesn't know is the player, who counts as online.
    return !person || person->away == 0;
  }));
}

void needOffice(Visit& visit) { need(ownPosition(visit) != kMember, kNoRight); }

void needRight(Visit& visit, GuildRight right) {
  // Plain members are refused here; otherwise the sum below would treat them like deputies.
  needOffice(visit);
  const GuildPosition position = ownPosition(visit);
  // The right to change the notice is number 1: deputies find it at index 1, elders at 1 + 3 = 4.
  // The leader needs no entry.
  const int box = static_cast<int>(right) + (position == kElder ? kRightsOfRank : 0);
  need(position == kLeader || guildOf(visit).open_right(box) == 1, kNoRight);
}

std::vector<MsgFairyauList> allGuilds(Visit& visit) {
  std::vector<MsgFairyauList> guilds;
  for (int id = 1; id <= kCrowdGuilds; ++id) guilds.push_back(crowdGuild(visit, id));
  if (!hasGuild(visit)) return guilds;
  // Replaces the crowd's version of the guild he joined, which lacks him as a member and any
  // change he has made. One he founded isn't found by id and goes to the end.
  const MsgFairyauList& own = ownGuild(visit).fairyau_unit();
  MsgFairyauList* known = findIn(guilds, &MsgFairyauList::fairyau_id, own.fairyau_id());
  (known ? *known : guilds.emplace_back()) = own;
  return guilds;
}

void noteInGuild(Visit& visit, GuildNews news, const std::string& name,
                 const std::string& otherName) {
  noteAt(visit, visit.now, news, name, otherName);
}

void tellGuild(Visit& visit, MsgAnsFairyau& answer) {
  // Has to precede the copy below, since `refresh` doesn't touch the purses and the client would
  // get old figures.
  syncPurses(visit);
  answer.set_in_fairyau(1);
  *answer.mutable_fairyau_data() = refresh(visit);
}

void addFairyau(Rules& rules) {
  rules.answer(msgType_Fairyau, {kInfo}, tellInfo);
  rules.answer(msgType_Fairyau, {kCreate}, found);
  rules.answer(msgType_Fairyau, {kSearch}, search);
  rules.answer(msgType_Fairyau, {kJoin}, join);
  rules.answer(msgType_Fairyau, {kMembers}, tellMembers);
  rules.answer(msgType_Fairyau, {kAppoint}, appoint);
  rules.answer(msgType_Fairyau, {kExpel}, expel);
  rules.answer(msgType_Fairyau, {kSettle}, settle);
  rules.answer(msgType_Fairyau, {kLevelUp}, levelUp);
  rules.answer(msgType_Fairyau, {kSettings}, changeSettings);
  rules.answer(msgType_Fairyau, {kNotice}, changeNotice);
  rules.answer(msgType_Fairyau, {kRights}, changeRights);
  rules.answer(msgType_Fairyau, {kLog}, tellLog);
  rules.answer(msgType_Fairyau, {kQuit}, quit);
  rules.answer(msgType_Fairyau, {kRedList}, tellRedList);
  rules.order(msgType_Fairyau,
              {"变故    1 一名成员离开，2 仙盟解散，3 被请出仙盟，4 他人接任盟主，5 各盟均须申请",
               1, letOthersAct});
  // Besides requests, the guild follows three events: passing time admits applicants, settling
  // reports changed purses, and the veteran is given a guild to lead.
  rules.on<TimePassed>(acceptApplication);
  rules.on<Settling>(pushChangedPurses);
  rules.on<VeteranOwns>(leadGuild);
}

}  // namespace plorx::devserver
