// The territory war's timetable, its castles with their owners and bids, rankings and report. All
// follows from the clock when the player asks; nothing runs in between. A round lasts four hours
// and not a week, so that a war can be seen in one sitting.
#include "devserver/families/Castles.h"

#include "devserver/families/Fairyau.h"
#include "devserver/families/OtherInfo.h"
#include "devserver/families/Profile.h"
#include "devserver/Family.h"
#include "msgcastle.pb.h"
#include "tables/columns/Fairyau.h"

namespace plorx::devserver {
namespace {

using namespace errorcodes;

// Together with the options in CastleFights.cpp these number the requests of one message type.
enum Opt { kInfo = 1, kGuildRank, kClaim, kBid = 7, kBids = 13, kTimes = 19, kReport, kPlayerRank };
enum BidStatus { kOpen, kOwnBid, kBidsElsewhere, kOwnCastle };
enum Reward { kWaits, kClaimed, kNotHis };
// Of what a castle produces, a member takes one each day: fifty members share it in five.
constexpr int kShares = 250;

// In each round the contest opens two minutes after the start and the guild war after two hours.
// Either is settled 35 minutes after it opened, so the two never overlap.
constexpr int kRound = 4 * kHour, kWarLength = 30 * kMinute, kSettling = 5 * kMinute;
constexpr int kBidTooLow = 732, kBiddingOver = 736, kJoinedToday = 738, kRedTerritory = 5,
              kLongestReport = 40, kRankedPlayers = 30;
// The contest takes these two in turn. Neither is among kLots, so the guild war's settling does
// not touch their wounds.
constexpr int kCastlesOfAClass = 5, kContestCastles[] = {3, 9};

// Indexed by castle less one. Castles 3, 5 and 9 begin without an owner; guild 1 has both 1 and 6.
constexpr int kFirstOwners[kCastles] = {1, 2, 0, 3, 0, 1, 4, 5, 0, 6};
// Five, as many as the client shows, with the crowd's bids of every round.
constexpr struct {
  // A rival of 0 means that nobody of the crowd bids there.
  int castle, rival, price;
} kLots[] = {{1, 3, 8000}, {2, 0, 0}, {4, 5, 5000}, {5, 0, 0}, {7, 0, 0}};

// One stored number for each kind and castle, such as "castle.stage.4". The range is tested here,
// so castles that come straight from a request are refused by whichever of these they reach first.
int& entry(Visit& visit, const std::string& what, int castle) {
  need(castle >= 1 && castle <= kCastles, ERROR_PARAM_VALUE_INVALID);
  return visit.number("castle." + what + "." + std::to_string(castle));
}

int& priceOf(Visit& visit, int castle) { return entry(visit, "price", castle); }

// Does not test the castle; claim has done so through ownerOf.
int& claimedToday(Visit& visit, int castle) {
  return visit.today("castle.claimed." + std::to_string(castle));
}

// Who joined today has no share yet in what the guild's castles produce.
int& joinedToday(Visit& visit) { return visit.today("castle.joined"); }

// An empty guild for 0 or an unknown id, so callers can read a name and an id without asking
// first.
MsgFairyauList guildOf(Visit& visit, int id) {
  const std::vector<MsgFairyauList> guilds = allGuilds(visit);
  const MsgFairyauList* guild = findIn(guilds, &MsgFairyauList::fairyau_id, id);
  return guild ? *guild : MsgFairyauList();
}

// --- the timetable ---

int& settledWars(Visit& visit, War war) {
  return visit.number(war == War::contest ? "castle.contests" : "castle.guildWars");
}

// The one that runs or is being settled, else the next.
int opening(Visit& visit, War war) {
  // With two contests settled, the third opens eight hours and two minutes after the epoch; with
  // two guild wars settled, the next opens after ten hours. Raising the count is thus all it takes
  // to move a war on.
  return visit.number("castle.epoch") + settledWars(visit, war) * kRound +
         (war == War::contest ? 2 * kMinute : 2 * kHour);
}

void openBidding(Visit& visit) {
  for (const auto& [castle, rival, price] : kLots) {
    // A rival does not bid for what it owns: should guild 3 have castle 1, that lot starts with no
    // attacker and a price of 0. Hence owners must be settled before this runs.
    const bool bids = rival != ownerOf(visit, castle);
    attackerOf(visit, castle) = bids ? rival : 0;
    priceOf(visit, castle) = bids ? price : 0;
  }
}

// --- damage ---

// What somebody of the crowd has done in this round: up to so many hundredths of the beast. Nothing
// before the castle's war.
int crowdHarm(Visit& visit, int castle, int who, int most) {
  const War war = castle == openCastle(visit) ? War::contest : War::guildWar;
  if (phaseOf(visit, war) == WarPhase::before) return 0;
  // The same share however strong the beast is.
  const int share = Dice({who, castle, settledWars(visit, War::contest)}).between(10, 10 * most);
  // Divided first to keep the product small: 2500400 of health and a share of 640 give 2500 * 640
  // = 1600000.
  return beastHealth(visit, castle) / 1000 * share;
}

// His own guild has done little without him, and nothing when he is all of it.
int guildHarm(Visit& visit, int castle, int guild) {
  const bool own = hasGuild(visit) && guild == ownGuildId(visit);
  if (own && ownGuild(visit).fairyau_unit().now_num() == 1) return 0;
  // Up to a tenth of the beast for his own guild, up to 1.3 beasts for another.
  return crowdHarm(visit, castle, guild, own ? 10 : 130);
}

// A part of what his guild has done.
int memberHarm(Visit& visit, int castle, const Person& person) {
  // The guild must have members, as their number divides below; tellPlayerRank leaves out people
  // without a guild.
  const auto members = static_cast<int>(visit.crowd().membersOf(person.guild).size());
  const int share = Dice({person.gid, castle, settledWars(visit, War::contest)}).between(20, 100);
  // Between a fifth and the whole of an equal part: of 900000 among 30 members, a share of 50
  // gives 15000.
  return guildHarm(visit, castle, person.guild) / members * share / 100;
}

std::vector<MsgHarmListUnit> guildRanking(Visit& visit) {
  const int castle = openCastle(visit), own = hasGuild(visit) ? ownGuildId(visit) : 0;
  std::vector<MsgHarmListUnit> ranking;
  for (const MsgFairyauList& guild : allGuilds(visit)) {
    const int id = guild.fairyau_id();
    MsgHarmListUnit& unit = ranking.emplace_back();
    unit.set_fairyau_id(id);
    unit.set_fairyau_name(guild.name());
    unit.set_fairyau_head(guild.fairyau_icon());
    unit.set_nick_name(guild.chief_name());
    // The crowd's harm is worked out and the player's own is stored; only his guild gets both.
    unit.set_harm_count(guildHarm(visit, castle, id) +
                        (id == own ? assaultOn(visit, castle).harm : 0));
  }
  // Before the contest opens this leaves the list empty, unless the player has harm of his own.
  // Guilds with equal harm keep the order of allGuilds.
  std::erase_if(ranking, [](const auto& unit) { return unit.harm_count() == 0; });
  std::ranges::stable_sort(ranking, std::greater(), &MsgHarmListUnit::harm_count);
  return ranking;
}

// --- settling ---

void endAssault(Visit& visit, int castle) {
  // The members are references, so this clears the stored numbers though the struct is const. With
  // the level at 0 the next war's enemies take his level anew, and a late result is refused.
  const Assault assault = assaultOn(visit, castle);
  assault.stage = assault.lost = assault.harm = assault.level = 0;
}

// For his guild's place in the contest, if he has had a share in it.
void giveContestTitle(Visit& visit) {
  constexpr int kWinner = 10, kRunnerUp = 13;
  if (!hasGuild(visit) || assaultOn(visit, openCastle(visit)).harm == 0) return;
  const std::vector<MsgHarmListUnit> ranking = guildRanking(visit);
  // Found for certain, since his own harm is above 0 and keeps his guild in the ranking.
  const auto own = std::ranges::find(ranking, ownGuildId(visit), &MsgHarmListUnit::fairyau_id);
  const int rank = static_cast<int>(own - ranking.begin()) + 1;
  // First place has a title of its own; all the others share one.
  const int title = rank == 1 ? kWinner : kRunnerUp;
  giveTitleOfRank(visit, rank, title, title);
}

// The time is when the war was due to be settled, not now, so that the report is dated rightly
// after a long absence.
void settle(Visit& visit, War war, int time) {
  const auto handOver = [&](int castle, int guild) {
    ownerOf(visit, castle) = guild;
    reportNews(visit, kCastleTaken, guildOf(visit, guild).name(), castle, time);
  };
  if (war == War::contest) {
    // Needs a ranking that is not empty. It is read before endAssault, which wipes the player's
    // part in it.
    handOver(openCastle(visit), guildRanking(visit).front().fairyau_id());
    giveContestTitle(visit);
    endAssault(visit, openCastle(visit));
  } else {
    for (const auto& lot : kLots) {
      // Stage 3: both walls and the beast have fallen. Otherwise the owner keeps the castle, and
      // the attacker's bid is gone all the same.
      if (assaultOn(visit, lot.castle).stage > kWallsToBreak) {
        handOver(lot.castle, attackerOf(visit, lot.castle));
      }
      endAssault(visit, lot.castle);
    }
    // Clears the old attackers, so it must follow the loop that hands castles to them.
    openBidding(visit);
  }
  // Last, because the count decides which castle is open, what the crowd has done and when the war
  // began.
  ++settledWars(visit, war);
}

void catchUp(Visit& visit) {
  // Who has never asked about the war has no rounds to catch up with.
  if (visit.number("castle.epoch") == 0) return;
  // Wars that a clock ahead of its time has settled are not waited for.
  const int early = opening(visit, War::contest) - visit.now - kRound;
  // The next contest is at most one round away: if it would open in ten hours, the epoch moves
  // back by six and it opens in four.
  if (early > 0) visit.number("castle.epoch") -= early;
  // Nor are those made up for that nobody has waited for.
  const int late = visit.now - kLongestAbsence * kDay - opening(visit, War::contest);
  // Only whole rounds are skipped, so that the timetable keeps its hours: nine hours too late move
  // the epoch by eight.
  if (late > 0) visit.number("castle.epoch") += late - late % kRound;
  for (;;) {
    // Oldest first, as the owners after one war decide who bids in the next. Each settling moves
    // that war on by a round, so the loop comes to an end.
    const War next =
        opening(visit, War::contest) < opening(visit, War::guildWar) ? War::contest : War::guildWar;
    const int settled = opening(visit, next) + kWarLength + kSettling;
    if (visit.now < settled) return;
    settle(visit, next, settled);
  }
}

// The first round counts from his first question.
void begin(Visit& visit) {
  if (visit.number("castle.epoch") != 0) return;
  // Set before openBidding, which comes back here through ownerOf and must then find the round
  // begun.
  visit.number("castle.epoch") = visit.now;
  for (int castle = 1; castle <= kCastles; ++castle) {
    // The name must be the one that entry builds for an owner.
    visit.number("castle.owner." + std::to_string(castle)) = kFirstOwners[castle - 1];
  }
  openBidding(visit);
}

// --- answers ---

void tellCastles(Visit& visit, const MsgReqCastle&, MsgAnsCastle& answer) {
  // Not 0, which is the owner of a free castle: without a guild he would seem to own them all.
  const int own = hasGuild(visit) ? ownGuildId(visit) : -1;
  for (int id = 1; id <= kCastles; ++id) {
    const War war = id == openCastle(visit) ? War::contest : War::guildWar;
    const MsgFairyauList owner = guildOf(visit, ownerOf(visit, id));
    const MsgFairyauList attacker = guildOf(visit, attackerOf(visit, id));
    MsgCastleUnit& castle = *answer.add_castle_list();
    castle.set_castle_id(id);
    castle.set_act_open_type(static_cast<int>(war));
    // The calls of ownerOf above have begun the first round by now, so there is an epoch to count
    // from.
    castle.set_act_open_time(opening(visit, war));
    castle.set_fairyau_id(owner.fairyau_id());
    castle.set_fairyau_name(owner.name());
    castle.set_fairyau_head(owner.fairyau_icon());
    castle.set_nick_name(owner.chief_name());
    castle.set_member_num(owner.now_num());
    castle.set_member_limit(owner.count_num());
    // Who joined today sees the share as claimed, in line with claim, which would refuse him.
    castle.set_is_reward(owner.fairyau_id() != own                       ? kNotHis
                         : claimedToday(visit, id) || joinedToday(visit) ? kClaimed
                                                                         : kWaits);
    castle.set_attack_fairyau_id(attacker.fairyau_id());
    castle.set_attack_fairyau_name(attacker.name());
  }
  // Turns 0 to 6 into 1 to 7, where 0 becomes 7 and 1 stays 1.
  const auto weekday = [](int time) { return (weekdayOf(time) + 6) % 7 + 1; };
  const int contest = opening(visit, War::contest), guildWar = opening(visit, War::guildWar);
  MsgCastleTimeInfo& times = *answer.mutable_time_info();
  times.set_act_type(settledWars(visit, War::contest) % 2);
  times.set_open_castle_id(openCastle(visit));
  times.set_reave_day(weekday(contest));
  times.set_reave_begin_time(secondOfDay(contest));
  // Not wrapped at midnight: a war that begins at 85800 ends at 87600.
  times.set_reave_end_time(secondOfDay(contest) + kWarLength);
  times.set_fairyau_day(weekday(guildWar));
  times.set_fairyau_begin_time(secondOfDay(guildWar));
  times.set_fairyau_end_time(secondOfDay(guildWar) + kWarLength);
}

void tellInfo(Visit& visit, const MsgReqCastle& request, MsgAnsCastle& answer) {
  need(hasGuild(visit), kNoGuild);
  tellCastles(visit, request, answer);
  tellAttacker(visit, answer);
}

void claim(Visit& visit, const MsgReqCastle& request, MsgAnsCastle& answer) {
  const int guild = ownGuildId(visit), castle = request.obj_id();
  // Also refuses a number that is no castle, before it becomes part of a name in claimedToday.
  need(ownerOf(visit, castle) == guild, kNoRight);
  need(joinedToday(visit) == 0, kJoinedToday);
  // Counts while it tests: the first claim finds 0 and leaves 1, the second is refused.
  need(claimedToday(visit, castle)++ == 0, ERROR_REQ_OPT_TIMES_FULL);
  Items share = castleRow(visit, castle).items(FCASTLE_RESOURCE, 1);
  // Rounded down: 1000 give 4 a day, and fewer than 250 give nothing.
  for (ItemCount& item : share) item.count /= kShares;
  visit.award(share, answer.mutable_reward_list()->mutable_item_info());
}

// Beside the ranking stand the five castles of the open one's class, that one first with the guild
// that leads; the last two as tokens.
void tellGuildRank(Visit& visit, const MsgReqCastle&, MsgAnsCastle& answer) {
  constexpr int kCastleSlots = 3;
  need(hasGuild(visit), kNoGuild);
  // The classes are castles 1 to 5 and 6 to 10: an open 3 gives 1, an open 9 gives 6.
  const int open = openCastle(visit), first = open - (open - 1) % kCastlesOfAClass;
  MsgHarmListInfo& info = *answer.mutable_harm_info();
  info.set_castle_id(open);
  for (const MsgHarmListUnit& guild : guildRanking(visit)) *info.add_harm_list() = guild;
  const auto describe = [&](auto& slot, int castle, int guild) {
    slot.set_castle_id(castle);
    slot.set_fairyau_id(guild);
    slot.set_fairyau_name(guildOf(visit, guild).name());
  };
  // While no guild has done any harm, the owner stands in for the leader.
  describe(*info.add_harm_castle(), open,
           info.harm_list().empty() ? ownerOf(visit, open) : info.harm_list(0).fairyau_id());
  for (int castle = first; castle < first + kCastlesOfAClass; ++castle) {
    if (castle == open) continue;
    // With 9 open the slots are 9, 6 and 7, and the tokens 8 and 10.
    info.harm_castle_size() < kCastleSlots
        ? describe(*info.add_harm_castle(), castle, ownerOf(visit, castle))
        : describe(*info.add_token_list(), castle, ownerOf(visit, castle));
  }
}

// Leaves the rank unset; tellPlayerRank gives it after sorting.
MsgHarmRoleUnit harmOf(const Person& person, int harm) {
  MsgHarmRoleUnit unit;
  introduce(unit, person);
  unit.set_fairyau_name(person.info.fairyau_name());
  unit.set_sign_word(person.signature);
  unit.set_harm_count(harm);
  showHeads(unit, person.team);
  return unit;
}

void tellPlayerRank(Visit& visit, const MsgReqCastle& request, MsgAnsCastle& answer) {
  need(hasGuild(visit), kNoGuild);
  const int castle = request.obj_id();
  MsgHarmRoleInfo& info = *answer.mutable_harm_role_info();
  info.set_castle_id(castle);
  *info.mutable_mine_info() = harmOf(selfOf(visit), assaultOn(visit, castle).harm);
  std::vector<MsgHarmRoleUnit> ranking;
  for (const Person* person : peersOf(visit, kRankedPlayers)) {
    // Anyone with a guild may fight in the contest, but at another castle only members of the
    // attacking guild.
    const bool fights = castle == openCastle(visit) || person->guild == attackerOf(visit, castle);
    if (person->guild == 0 || !fights) continue;
    const int harm = memberHarm(visit, castle, *person);
    if (harm > 0) ranking.push_back(harmOf(*person, harm));
  }
  // Added last, so that in a tie the stable sort puts him behind the crowd.
  if (info.mine_info().harm_count() > 0) ranking.push_back(info.mine_info());
  std::ranges::stable_sort(ranking, std::greater(), &MsgHarmRoleUnit::harm_count);
  for (MsgHarmRoleUnit& unit : ranking) {
    unit.set_rank_no(info.harm_list_size() + 1);
    *info.add_harm_list() = unit;
    // Copied back for the sake of the rank. Without harm he is not in the list and his own entry
    // stays without one.
    if (unit.gid() == visit.gid()) *info.mutable_mine_info() = unit;
  }
}

// --- bids ---

BidStatus statusOf(Visit& visit, int castle) {
  // The order counts: his own castle comes before any bid, and a bid on this castle before one
  // elsewhere. A guild can hold only one bid at a time, so the other lots are closed to it
  // meanwhile.
  const int own = ownGuildId(visit);
  if (ownerOf(visit, castle) == own) return kOwnCastle;
  if (attackerOf(visit, castle) == own) return kOwnBid;
  const auto attacked = [&](const auto& lot) { return attackerOf(visit, lot.castle) == own; };
  return std::ranges::any_of(kLots, attacked) ? kBidsElsewhere : kOpen;
}

void tellBids(Visit& visit, const MsgReqCastle&, MsgAnsCastle& answer) {
  for (const auto& lot : kLots) {
    MsgCastleBidUnit& unit = *answer.mutable_bid_info()->add_bid_list();
    unit.set_castle_id(lot.castle);
    unit.set_status(statusOf(visit, lot.castle));
    unit.set_fairyau_name(guildOf(visit, attackerOf(visit, lot.castle)).name());
    unit.set_bid_price(priceOf(visit, lot.castle));
  }
}

void bid(Visit& visit, const MsgReqCastle& request, MsgAnsCastle&) {
  const int castle = request.obj_id(), offer = request.aux_number();
  needOffice(visit);
  // Bids are taken until the guild war opens and again once it has been settled.
  need(phaseOf(visit, War::guildWar) == WarPhase::before, kBiddingOver);
  const BidStatus status = statusOf(visit, castle);
  need(std::ranges::any_of(kLots, [castle](const auto& lot) { return lot.castle == castle; }) &&
           (status == kOpen || status == kOwnBid),
       ERROR_PARAM_VALUE_INVALID);
  int& price = priceOf(visit, castle);
  // A lot without a bid has the price 0, so an offer of 0 or less is refused as well.
  need(offer > price, kBidTooLow);
  // Who raises his own bid pays the difference: from 6000 to 7500 it is 1500. Against a rival he
  // pays the whole. This must come before the price is overwritten.
  visit.take(kGuildFunds, status == kOwnBid ? offer - price : offer);
  price = offer;
  attackerOf(visit, castle) = ownGuildId(visit);
}

// Another guild offers so much. Who is outbid gets his funds back.
void outbid(Visit& visit, Rules::Arguments order) {
  constexpr int kRival = 5;
  const int castle = order[0];
  if (attackerOf(visit, castle) == ownGuildId(visit)) {
    // Refunded before the new price replaces the one he paid.
    visit.give(kGuildFunds, priceOf(visit, castle));
  }
  attackerOf(visit, castle) = kRival;
  priceOf(visit, castle) = order[1];
}

// --- the report, the red point and the veteran ---

MsgAnsCastle& reportOf(Visit& visit) { return visit.kept<MsgAnsCastle>("castle.report"); }

void tellReport(Visit& visit, const MsgReqCastle&, MsgAnsCastle& answer) {
  need(hasGuild(visit), kNoGuild);
  const auto& oldestFirst = reportOf(visit).notice_list();
  // Stored with the newest at the end, shown with the newest first.
  answer.mutable_notice_list()->Add(oldestFirst.rbegin(), oldestFirst.rend());
  dateBack(visit, *answer.mutable_notice_list());
}

void addRedPoint(Visit& visit, const GuildRedPoints& points) {
  const int own = ownGuildId(visit);
  bool concerned = false;
  for (int castle = 1; castle <= kCastles; ++castle) {
    // ownerOf begins the first round if need be, so for a member of a guild the question about red
    // points is enough to start the war.
    concerned |= ownerOf(visit, castle) == own || attackerOf(visit, castle) == own;
  }
  if (phaseOf(visit, War::contest) == WarPhase::running ||
      (concerned && phaseOf(visit, War::guildWar) == WarPhase::running)) {
    points.kinds.insert(kRedTerritory);
  }
}

void giveHistory(Visit& visit) {
  joinedToday(visit) = 0;
  // Castles 1 and 6 both belong to guild 1 at first; with this one claimed, the other still waits.
  claimedToday(visit, 6) = 1;
  // Eight in the evening two days ago, then yesterday. Each evening's four lines come 9, 23, 32
  // and 46 minutes later, in the order of time that the report needs.
  int evening = midnightBefore(visit.now) - 2 * kDay + 20 * kHour;
  for (const auto castles : {std::array{2, 1}, std::array{7, 6}}) {
    int time = std::exchange(evening, evening + kDay);
    for (const int castle : castles) {
      const std::string guild = guildOf(visit, kFirstOwners[castle - 1]).name();
      reportNews(visit, kWallBroken, guild, castle, time += 9 * kMinute);
      reportNews(visit, kCastleTaken, guild, castle, time += 14 * kMinute);
    }
  }
}

}  // namespace

WarPhase phaseOf(Visit& visit, War war) {
  begin(visit);
  const int begun = visit.now - opening(visit, war);
  // A war runs from its opening up to, but not including, the thirtieth minute. Settling lasts
  // until catchUp raises the count, which makes the next war the one asked about.
  return begun < 0 ? WarPhase::before : begun < kWarLength ? WarPhase::running : WarPhase::settling;
}

int openCastle(Visit& visit) { return kContestCastles[settledWars(visit, War::contest) % 2]; }

// Begins the first round if there is none, so that the number is filled before anybody reads or
// changes it.
int& ownerOf(Visit& visit, int castle) {
  begin(visit);
  return entry(visit, "owner", castle);
}

int& attackerOf(Visit& visit, int castle) {
  begin(visit);
  return entry(visit, "attacker", castle);
}

int ownGuildId(Visit& visit) { return ownGuild(visit).fairyau_unit().fairyau_id(); }

Row castleRow(Visit& visit, int castle) {
  return visit.tables().getFairyauCastleCSVFile().getRowDataByKey(castle);
}

// Also asked by those who have never looked at the war, which must not begin by that.
int castleRight(Visit& visit, CastleRight right) {
  if (!hasGuild(visit)) return 0;
  const int guild = ownGuildId(visit), id = static_cast<int>(right);
  int sum = 0;
  for (int castle = 1; castle <= kCastles; ++castle) {
    // Reads without ownerOf, which would begin the war. Until it begins the first owners count,
    // the same that begin would write.
    const int owner = visit.number("castle.epoch") == 0 ? kFirstOwners[castle - 1]
                                                        : entry(visit, "owner", castle);
    if (owner != guild) continue;
    const Row row = castleRow(visit, castle);
    for (const int column : {FCASTLE_PRIVILEGE1, FCASTLE_PRIVILEGE2}) {
      if (row.whole(column) != id) continue;
      // The value belongs to the privilege, not to the castle, so two castles with the same
      // privilege give it twice.
      sum += visit.tables().getFairyauCastleRightCSVFile().getRowDataByKey(id).whole(
          FCASTLE_RIGHT_VALUE);
    }
  }
  return sum;
}

// References to the stored numbers, not copies: what is written to the struct is kept, and a
// change made elsewhere shows in it at once.
Assault assaultOn(Visit& visit, int castle) {
  return {entry(visit, "stage", castle), entry(visit, "lost", castle), entry(visit, "harm", castle),
          entry(visit, "level", castle)};
}

void reportNews(Visit& visit, CastleNews news, const std::string& guild, int castle, int time) {
  auto& notices = *reportOf(visit).mutable_notice_list();
  // The oldest line makes room for the new one, so there are never more than forty.
  if (notices.size() == kLongestReport) notices.erase(notices.begin());
  MsgCastleNoticeInfo& notice = *notices.Add();
  notice.set_id(news);
  notice.set_time(time);
  fillNotice({guild, castleRow(visit, castle).text(FCASTLE_CASTLE_NAME)},
             notice.mutable_argu_list());
}

void addCastles(Rules& rules) {
  rules.answer(msgType_FairyauCastle, {kInfo}, tellInfo);
  // Open to players without a guild, unlike kInfo, which gives the same list and his attack team.
  rules.answer(msgType_FairyauCastle, {kTimes}, tellCastles);
  rules.answer(msgType_FairyauCastle, {kGuildRank}, tellGuildRank);
  rules.answer(msgType_FairyauCastle, {kPlayerRank}, tellPlayerRank);
  rules.answer(msgType_FairyauCastle, {kClaim}, claim);
  rules.answer(msgType_FairyauCastle, {kBids}, tellBids);
  rules.answer(msgType_FairyauCastle, {kBid}, bid);
  rules.answer(msgType_FairyauCastle, {kReport}, tellReport);
  rules.on<TimePassed>(catchUp);
  rules.on<GuildRedPoints>(addRedPoint);
  // The report of the guild he was in before is dropped, and he has no share in the castles' yield
  // until the next day.
  rules.on<GuildEntered>([](Visit& visit) {
    reportOf(visit).Clear();
    joinedToday(visit) = 1;
  });
  rules.on<VeteranPlayed>(giveHistory);
  rules.order(msgType_FairyauCastle, {"领地,竞价    另一仙盟为领地出价", 2, outbid});
}

}  // namespace plorx::devserver
