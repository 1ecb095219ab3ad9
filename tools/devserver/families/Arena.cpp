// The arena: a ladder of the crowd and the player, his challenges, and the honour shop.
#include "devserver/families/Arena.h"

#include <fmt/format.h>

#include "devserver/families/Castles.h"
#include "devserver/families/Mail.h"
#include "devserver/families/OtherInfo.h"
#include "devserver/families/Profile.h"
#include "devserver/families/Recordings.h"
#include "devserver/families/Teams.h"
#include "devserver/families/Treasures.h"
#include "devserver/Family.h"
#include "devserver/Stall.h"
#include "msgarena.pb.h"
#include "msgmatrix.pb.h"

namespace plorx::devserver {
namespace {

// clang-format off
enum Opt { kInfo = 1, kOthers = 3, kResult, kDefend, kBuy, kAttack, kRanks, kLeave = 10, kRefresh,
           kReset, kWait };
// clang-format on
constexpr int kCooling = 1100, kNotOnOffer = 1103, kTimedOut = 1;
constexpr int kCooldown = kMinute, kResetPrice = 20, kFightEnergy = 2, kPayoutTime = 21 * kHour;
constexpr int kChallengers = 5, kLogged = 20, kListed = 50, kVeteransRank = 40;
constexpr int kFirstDailyTitle = 1, kLastDailyTitle = 4, kWeeklyTitle = 5;

const Stall kShop{"arena.shop",
                  kHonor,
                  50,
                  3,
                  errorcodes::ERROR_ARENA_HONOR_BUY_LESS,
                  errorcodes::ERROR_ARENA_HONOR_BUY_LIMIT,
                  [](Dice& dice) -> std::vector<Stall::Good> {
                    // Drawn once, so that amounts and prices rise together: with 3, there are 15
                    // of item 22002 for 180 and 3 of item 22022 for 240. Braces are evaluated from
                    // left to right, which keeps the order of the draws fixed.
                    const int few = dice.between(2, 5);
                    return {{{dice.between(20011, 20013), 5}, 500},
                            {{dice.between(20014, 20016), 5}, 500},
                            {{dice.between(20017, 20019), 5}, 500},
                            {{drawFragment(dice), 2}, 400},
                            {{22022, few}, 80 * few},
                            {{22002, 5 * few}, 60 * few},
                            {{22015, 10}, 200},
                            {{22010, 5 * few}, 40 * few},
                            {{22003, few}, 70 * few},
                            {{22008, 1}, 150}};
                  }};

// The arena's days and weeks end with a payout.
int payWeekOf(int time) { return weekOf(time + kDay - kPayoutTime); }
// The last 21:00. Three hours are added so that the day turns at 21:00 instead of midnight:
// Tuesday 22:00 becomes Wednesday 01:00 and gives Tuesday 21:00, while Tuesday 20:00 gives Monday
// 21:00.
int payoutBefore(int time) {
  return midnightBefore(time + kDay - kPayoutTime) - kDay + kPayoutTime;
}

// --- the ladder ---

int rankOf(Visit& visit, int gid) {
  // The ladder holds gids from the best down, and a rank is the index plus 1. A gid that is not on
  // it gets the rank behind the last.
  const std::vector<int>& ladder = visit.list("arena.ladder");
  return static_cast<int>(std::ranges::find(ladder, gid) - ladder.begin()) + 1;
}
int ownRank(Visit& visit) { return rankOf(visit, visit.gid()); }
// Not for his own rank: join puts him on the ladder beside the people of the crowd, and this looks
// only among the crowd.
const Person& personAt(Visit& visit, int rank) {
  return *visit.crowd().find(visit.list("arena.ladder").at(rank - 1));
}

// Of places above or below him.
int reachOf(int rank) { return std::max(2 * kChallengers, rank / 3); }

// Five from those not far above him, new ones first, and one of them a near match; at the top, the
// nearest.
void drawChallengers(Visit& visit) {
  const int own = ownRank(visit), reach = reachOf(own);
  const std::vector<int>& ladder = visit.list("arena.ladder");
  std::vector<int> near;
  // From rank 30 this gathers 20 to 29. At the top it runs on past him until there are five: rank
  // 1 gets 2 to 6, and rank 3 gets 1, 2, 4, 5 and 6.
  for (int rank = std::max(1, own - reach); rank < own || near.size() < kChallengers; ++rank) {
    if (rank != own) near.push_back(ladder.at(rank - 1));
  }
  // The counter goes into the seed, so that each draw differs from the one before.
  Dice dice({visit.gid(), ++visit.number("arena.draws")});
  // One of the last five gathered, which stand in ladder order until the shuffle. So it must be
  // picked before that.
  const int match = *(near.rbegin() + dice.roll(kChallengers));
  dice.shuffle(near);
  std::vector<int>& offered = visit.list("arena.challengers");
  // Those who are not on offer now move to the front in their shuffled order, and the cut to five
  // drops the others first. The old offer is still needed here, so it is replaced only at the end.
  std::ranges::stable_partition(near, [&](int gid) { return !std::ranges::count(offered, gid); });
  near.resize(kChallengers);
  // The cut may have dropped the near match, who then takes the last of the five seats.
  if (!contains(near, match)) near.back() = match;
  std::ranges::sort(near, {}, [&](int gid) { return rankOf(visit, gid); });
  offered = near;
}

// --- teams and fights ---

MsgCopyTeam& teamOf(Visit& visit, int opt) {
  // Any operation other than kAttack means the defence.
  return visit.kept<MsgCopyTeam>(opt == kAttack ? "arena.attack" : "arena.defence");
}

// Each team is kept twice, for the arena and in the answer about the formations. Changing one
// through teamOf alone would let the two differ.
void storeTeam(Visit& visit, int opt, const MsgCopyTeam& team) {
  teamOf(visit, opt) = team;
  MsgCommTeamList& atLogin = *visit.state<MsgAnsMatrix>().mutable_team_info();
  *(opt == kAttack ? atLogin.mutable_arena_attack() : atLogin.mutable_arena_defend()) =
      team.card_list();
}

void storeBestTeams(Visit& visit) {
  for (const int opt : {kAttack, kDefend}) storeTeam(visit, opt, bestTeam(visit));
}

auto& logOf(Visit& visit) { return *visit.kept<MsgAnsArena>("arena.log").mutable_battle_log(); }

// The newest stands first.
MsgBattleLog& logFight(Visit& visit, const Person& other, bool won, int risen, int time) {
  auto& log = logOf(visit);
  // The last entry is the oldest, because new ones go to the front.
  if (log.size() == kLogged) log.RemoveLast();
  MsgBattleLog& entry = *log.Add();
  entry.set_gid(other.gid);
  entry.set_head(other.info.head());
  entry.set_level(other.info.team_level());
  entry.set_vip_level(other.info.vip_level());
  entry.set_target_name(other.info.nick_name());
  entry.set_result(won);
  entry.set_chg_rank(risen);
  entry.set_log_time(time);
  // Stands for a fight without a recording. A caller that files one puts its id here through the
  // returned entry.
  entry.set_battle_video_id("0");
  // Only pointers move, so the reference to the entry stays good after it has gone to the front.
  std::rotate(log.pointer_begin(), log.pointer_end() - 1, log.pointer_end());
  return entry;
}

// Each replay ends as its entry says: he won against far weaker teams, and lost fighting alone.
void inventPast(Visit& visit) {
  // From the oldest to the newest, because logFight puts each new entry before the others.
  constexpr struct {
    int ago, rank, risen;
    bool won, recorded;
  } kFights[] = {{5 * kDay, 90, 12, true, false},   {2 * kDay, 4, -6, false, true},
                 {9 * kHour, 85, 8, true, true},    {2 * kHour, 2, 0, false, true},
                 {40 * kMinute, 94, 0, true, true}, {5 * kMinute, 80, 3, true, true}};
  for (const auto& fight : kFights) {
    const Person& other = personAt(visit, fight.rank);
    MsgBattleLog& entry = logFight(visit, other, fight.won, fight.risen, visit.now - fight.ago);
    if (!fight.recorded) continue;
    // A copy, so that cutting it down for a defeat leaves his stored team whole.
    MsgCopyTeam team = teamOf(visit, kAttack);
    if (!fight.won) team.mutable_card_list()->Truncate(1);
    entry.set_battle_video_id(
        fileRecording(visit, recordingOf(visit, team, other, fight.ago, fight.won)));
  }
  // Counts him as one who has fought in this pay week, so that he is told a weekly rank and gets
  // the reward for it.
  visit.number("arena.week") = payWeekOf(visit.now);
}

// He gets his place with his first look at the arena.
void join(Visit& visit) {
  std::vector<int>& ladder = visit.list("arena.ladder");
  // A filled ladder is the sign that he has joined, so that further calls change nothing.
  if (!ladder.empty()) return;
  for (const Person& person : visit.crowd().all()) ladder.push_back(person.gid);
  const bool veteran = visit.number("arena.veteran") != 0;
  // The veteran goes in at index 39, which is rank 40, and moves those behind him down by one.
  // Anybody else starts last.
  ladder.insert(veteran ? ladder.begin() + kVeteransRank - 1 : ladder.end(), visit.gid());
  // rise rewards only places above this, so the place that he starts from earns nothing.
  visit.number("arena.best") = ownRank(visit);
  // Payouts count from now, not from the time before he joined.
  visit.number("arena.paid") = visit.now;
  // A veteran has had his teams since VeteranPlayed, and a team saved earlier is not replaced.
  if (teamOf(visit, kDefend).card_list().empty()) storeBestTeams(visit);
  if (veteran) inventPast(visit);
  drawChallengers(visit);
}

// A wait of 0 means no cooldown whatever the time of the last fight, which is how a reset ends it.
bool isCooling(Visit& visit) {
  const int since = visit.now - visit.number("arena.time");  // below 0 by a clock that was ahead
  return since >= 0 && since < visit.number("arena.wait");
}

// --- what answers tell ---

void tellWait(Visit& visit, MsgAnsArena& answer) {
  answer.set_time(visit.moment("arena.time"));
  answer.set_unlock_time(visit.number("arena.wait"));
  answer.set_consume(kResetPrice);
}

void tellChallengers(Visit& visit, MsgAnsArena& answer) {
  for (const int gid : visit.list("arena.challengers")) {
    const Person& person = *visit.crowd().find(gid);
    MsgTargetUnit& target = introduce(*answer.add_target_list(), person);
    // Looked up anew, because ranks may have changed since the draw.
    target.set_rank_no(rankOf(visit, gid));
    target.set_power(person.power);
    target.set_title(person.info.curr_title());
  }
}

void tellShop(Visit& visit, MsgAnsArena& answer) {
  MsgHonorShop& shop = *answer.mutable_honor_shop();
  shop.set_reset_honor(kShop.refreshPrice);
  shop.set_reset_limit(kShop.refreshLimit);
  shop.set_reset_count(kShop.refreshes(visit));
  kShop.list(visit, shop.mutable_item_list());
}

void tellStanding(Visit& visit, MsgArenaInfo& info) {
  tellTeam(visit, teamOf(visit, kAttack), *info.mutable_attack_team());
  tellTeam(visit, teamOf(visit, kDefend), *info.mutable_defend_team());
  // Read from the defence team that tellTeam has just filled in, so it must come after it.
  info.set_fighting(info.defend_team().fighting());
  // Remembers what the client has been told, so that pushHonour can see when the amount has
  // changed.
  info.set_honor(visit.number("arena.honourTold") = visit.amount(kHonor));
  info.set_rank_no(ownRank(visit));
  // Rank 0 stands for a pay week in which he has not fought yet.
  info.set_week_rank_no(visit.number("arena.week") == payWeekOf(visit.now) ? info.rank_no() : 0);
  info.set_daily_time(kPayoutTime);
  info.set_weekly_time(kPayoutTime);
  info.set_weekly_day(0);
}

// --- the operations ---

void tellAll(Visit& visit, const MsgReqArena&, MsgAnsArena& answer) {
  tellChallengers(visit, answer);
  tellShop(visit, answer);
  tellWait(visit, answer);
  *answer.mutable_battle_log() = logOf(visit);
  // Works on the copy in the answer, not on the kept log.
  dateBack(visit, *answer.mutable_battle_log());
}

void offerOthers(Visit& visit, const MsgReqArena&, MsgAnsArena& answer) {
  drawChallengers(visit);
  tellChallengers(visit, answer);
}

// Takes only the cards and the trump from the request. The check comes before the store, and the
// operation itself tells which of the two teams it is.
void saveTeam(Visit& visit, const MsgReqArena& request, MsgAnsArena&) {
  MsgCopyTeam team;
  *team.mutable_card_list() = request.arena_team().card_list();
  team.set_trump_id(request.arena_team().trump_id());
  checkTeam(visit, team);
  storeTeam(visit, request.opt(), team);
}

// The first half of a challenge: it checks him and remembers the opponent, whom takeResult then
// expects. The energy is checked here but taken only with the result.
void giveLeave(Visit& visit, const MsgReqArena& request, MsgAnsArena&) {
  constexpr int kEnergyLess = 308;
  const int gid = request.atk_info().gid();
  need(!isCooling(visit), kCooling);
  need(visit.amount(kEnergy) >= kFightEnergy, kEnergyLess);
  need(contains(visit.list("arena.challengers"), gid), kNotOnOffer);
  visit.number("arena.opponent") = gid;
}

// Gives the places that he has risen.
int rise(Visit& visit, const Person& beaten, MsgArenaHistory& history) {
  // Beating somebody behind him gives min(own, theirs) = own, and the swap changes nothing. From
  // rank 30 against rank 22, he gets 22, the beaten one gets 30, and 8 is returned.
  const int own = ownRank(visit), rank = std::min(own, rankOf(visit, beaten.gid));
  std::vector<int>& ladder = visit.list("arena.ladder");
  std::swap(ladder[own - 1], ladder[rank - 1]);
  // After the swap, since the draw starts from his new rank.
  drawChallengers(visit);

  const int best = visit.number("arena.best");
  // The old rank told here is his best so far, not the one before this fight.
  history.set_old_rank_no(best);
  history.set_now_rank_no(rank);
  // Only places above his best pay, so climbing back after a fall brings nothing. From a best of
  // 25 to rank 22, three places give 6 gold and 30 honour.
  if (rank < best) {
    visit.number("arena.best") = rank;
    visit.award({{kGold, 2 * (best - rank)}, {kHonor, 10 * (best - rank)}},
                history.mutable_item_list());
  }
  return own - rank;
}

void takeResult(Visit& visit, const MsgReqArena& request, MsgAnsArena& answer) {
  // The leave is used up by the first result, whatever comes of it. A second result for the same
  // fight finds no opponent and counts as timed out.
  const Person* other = visit.crowd().find(std::exchange(visit.number("arena.opponent"), 0));
  if (!other || other->gid != request.atk_info().gid()) return answer.set_battle_result(kTimedOut);
  // An ordered verdict replaces one result and is then cleared. The fight costs no energy, starts
  // no wait and is not logged. As it is read after the check of the opponent, a result without
  // leave does not use it up.
  if (const int64_t verdict = std::exchange(visit.number("arena.verdict"), 0)) {
    return answer.set_battle_result(static_cast<int>(verdict));
  }
  const bool won = request.atk_info().result() == 1;
  // Taken after a defeat as well as after a victory.
  visit.take(kEnergy, kFightEnergy);
  visit.number("arena.time") = visit.now;
  visit.number("arena.wait") = castleRight(visit, CastleRight::arenaWithoutWait) ? 0 : kCooldown;
  // Marks this pay week as fought, for tellStanding and payWeek.
  visit.number("arena.week") = payWeekOf(visit.now);
  // A defeat moves nobody and leaves the offered challengers as they were.
  const int risen = won ? rise(visit, *other, *answer.mutable_history_info()) : 0;
  visit.did(deed::arenaFought);
  if (won) visit.did(deed::arenaWon);

  *answer.mutable_record_data() =
      recordingOf(visit, teamOf(visit, kAttack), *other, request.rand_seed(), won);
  answer.set_battle_video_id(fileRecording(visit, answer.record_data()));
  // The log and the answer carry the same id, so that both lead to the one filed recording.
  logFight(visit, *other, won, risen, visit.now).set_battle_video_id(answer.battle_video_id());
  answer.set_battle_result(0);
  tellWait(visit, answer);
  tellChallengers(visit, answer);
}

void serveShop(Visit& visit, const MsgReqArena& request, MsgAnsArena& answer) {
  request.opt() == kBuy ? kShop.buy(visit, request.item_no()) : kShop.refresh(visit);
  tellShop(visit, answer);
}

void listBest(Visit& visit, const MsgReqArena&, MsgAnsArena& answer) {
  // The crowd does not supply his own row, so it is built here, with the power of his full defence
  // team.
  Person self = selfOf(visit);
  self.power = powerOf(fullTeam(visit, teamOf(visit, kDefend)));
  const int own = ownRank(visit);
  // personAt looks up each rank with at(), so the ladder must hold at least this many.
  for (int rank = 1; rank <= kListed; ++rank) {
    const Person& person = rank == own ? self : personAt(visit, rank);
    MsgArenaRank& row = introduce(*answer.add_rank_list(), person);
    row.set_fighting(person.power);
    row.set_sign_word(person.signature);
    row.set_title(person.info.curr_title());
  }
}

void serveWait(Visit& visit, const MsgReqArena& request, MsgAnsArena& answer) {
  if (request.opt() == kReset) {
    // Asked before the wait is cleared, or a reset would always be free. Without a running
    // cooldown, it costs nothing.
    if (isCooling(visit)) visit.take(kGold, kResetPrice);
    visit.number("arena.wait") = 0;
  }
  tellWait(visit, answer);
}

// Every answer tells his standing: without it the client takes no honour.
template <auto operation>
void serve(Visit& visit, const MsgReqArena& request, MsgAnsArena& answer) {
  // The operations read the ladder and the teams, so he must be on it before they run. The
  // standing comes last, to tell what they have changed.
  join(visit);
  operation(visit, request, answer);
  tellStanding(visit, *answer.mutable_arena_info());
}

// Sent without a request, in the form of an answer to kWait.
void pushStanding(Visit& visit) {
  MsgAnsArena news;
  news.set_opt(kWait);
  tellWait(visit, news);
  tellStanding(visit, *news.mutable_arena_info());
  *news.mutable_battle_log() = logOf(visit);
  visit.also(msgType_Arena, news);
}

// Honour that he gains elsewhere, as from a mail. Only an arena answer can tell it.
void pushHonour(Visit& visit) {
  // Before his first look at the arena, he has no rank to tell.
  if (visit.list("arena.ladder").empty()) return;
  // tellStanding stores the amount told, so one change leads to one push.
  if (visit.number("arena.honourTold") != visit.amount(kHonor)) pushStanding(visit);
}

// Somebody has beaten him.
void fallBehind(Visit& visit) {
  join(visit);
  std::vector<int>& ladder = visit.list("arena.ladder");
  const size_t rank = ownRank(visit);
  // The last on the ladder has nobody behind him and keeps his place.
  if (rank < ladder.size()) {
    std::swap(ladder[rank - 1], ladder[rank]);
    // After the swap, his former rank belongs to the one who beat him.
    logFight(visit, personAt(visit, static_cast<int>(rank)), false, -1, visit.now);
  }
  pushStanding(visit);
}

// --- the calendar ---

Items tierOf(const QKCSVFile& tiers, int rank) {
  // The last row that starts at or above his place wins, so the rows must stand in rising order.
  // With tiers from 1, 11 and 51, rank 20 gets the second. Without a match the reward is empty.
  Items reward;
  for (const Row& tier : rowsOf(tiers)) {
    if (tier.whole(0) <= rank) reward = tier.items(1, 4);
  }
  return reward;
}

void payWeek(Visit& visit, int week, int end) {
  constexpr int kUnranked = 1001;
  // The week of his last fight. If it is another one, he gets the tier of rank 1001 and no title.
  const bool fought = visit.number("arena.week") == week;
  const int rank = ownRank(visit);
  sendMail(visit, "擂鼓山本周的比武已经结束，这是您的每周奖励。",
           tierOf(visit.tables().getWeeklyAreaCSVFile(), fought ? rank : kUnranked), end);
  if (fought) giveTitleOfRank(visit, rank, kWeeklyTitle, kWeeklyTitle);
}

// One letter for each week, and one for all the days that he has been away.
void payOut(Visit& visit) {
  if (visit.list("arena.ladder").empty()) return;
  // Counts the payouts at 21:00 since the last payment: paid on Monday at 20:00 and back on
  // Thursday at 22:00, he gets four days, all at his present rank.
  int end = payoutBefore(visit.since("arena.paid"));
  const int days = (payoutBefore(visit.now) - end) / kDay;
  // Also ends here when the clock has been set back.
  if (days <= 0) return;
  const int rank = ownRank(visit);
  Items daily = tierOf(visit.tables().getDailyAreaCSVFile(), rank);
  for (ItemCount& item : daily) item.count *= days;
  const std::string span = days == 1 ? "" : fmt::format("{}天", days);
  sendMail(visit, fmt::format("您在擂鼓山排名第{}，这是您{}的每日奖励。", rank, span), daily,
           payoutBefore(visit.now));
  giveTitleOfRank(visit, rank, kFirstDailyTitle, kLastDailyTitle);
  // Goes through the same days one by one. Where the pay week changes between two payouts, the
  // later one ends the week that held the earlier one, and the letter bears its time.
  for (visit.number("arena.paid") = visit.now; end < payoutBefore(visit.now); end += kDay) {
    if (payWeekOf(end) != payWeekOf(end + kDay)) payWeek(visit, payWeekOf(end), end + kDay);
  }
}

// Others fight, too: after a day on which he has done so, the last of those behind him who are
// stronger takes his place. Else he would soon stand where he can beat nobody.
void loseGround(Visit& visit) {
  if (visit.today(deed::arenaFought) == 0) return;
  payOut(visit);  // for the place that he has had until now
  std::vector<int>& ladder = visit.list("arena.ladder");
  const int own = ownRank(visit), power = powerOf(fullTeam(visit, teamOf(visit, kDefend)));
  // Starts as far behind him as reachOf allows and walks up to the first who is stronger. From
  // rank 30, with a reach of 10, it looks at 40 first. If 37 is the first stronger one, the two
  // swap, and the log says -7.
  int rank = std::min(own + reachOf(own), static_cast<int>(ladder.size()));
  while (rank > own && personAt(visit, rank).power <= power) --rank;
  if (rank <= own) return;
  // Before the swap, after which this rank would be his own and personAt could not be asked for
  // it.
  logFight(visit, personAt(visit, rank), false, own - rank, visit.now);
  std::swap(ladder[own - 1], ladder[rank - 1]);
  // The old offer was drawn around the rank that he has just lost.
  drawChallengers(visit);
}

}  // namespace

const MsgCopyTeam& arenaAttackTeam(Visit& visit) { return teamOf(visit, kAttack); }

void addArena(Rules& rules) {
  rules.answer(msgType_Arena, {kInfo}, serve<tellAll>);
  rules.answer(msgType_Arena, {kOthers}, serve<offerOthers>);
  rules.answer(msgType_Arena, {kDefend, kAttack}, serve<saveTeam>);
  rules.answer(msgType_Arena, {kLeave}, serve<giveLeave>);
  rules.answer(msgType_Arena, {kResult}, serve<takeResult>);
  rules.answer(msgType_Arena, {kBuy, kRefresh}, serve<serveShop>);
  rules.answer(msgType_Arena, {kRanks}, serve<listBest>);
  rules.answer(msgType_Arena, {kReset, kWait}, serve<serveWait>);
  rules.order(msgType_Arena, {"判定    不承认下一场擂鼓山的结果：1 超时，2 作弊；3 败给后一名", 1,
                              [](Visit& visit, Rules::Arguments verdict) {
                                // A defeat takes effect at once, while the other verdicts wait for
                                // the next result.
                                if (verdict[0] == 3) return fallBehind(visit);
                                visit.number("arena.verdict") = verdict[0];
                              }});
  rules.on<DayEnds>(loseGround);
  rules.on<TimePassed>(payOut);
  rules.on<Settling>(pushHonour);
  rules.on<NewRole>([](Visit& visit) { visit.number("arena.wait") = kCooldown; });
  rules.on<VeteranPlayed>([](Visit& visit) {
    // Read by join at his first look, which may come much later. The teams are stored now, so that
    // arenaAttackTeam has one before then.
    visit.number("arena.veteran") = 1;
    visit.number("arena.best") = kVeteransRank;
    visit.give(kHonor, 3000);
    storeBestTeams(visit);
  });
}

}  // namespace plorx::devserver
