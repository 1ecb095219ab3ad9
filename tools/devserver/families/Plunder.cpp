// The treasure plunder: a daily contest of two camps. What the crowd scores follows from the day.
#include <fmt/format.h>

#include "cardmaker/CardMaker.h"
#include "devserver/families/Divine.h"
#include "devserver/families/Mail.h"
#include "devserver/families/OtherInfo.h"
#include "devserver/families/Profile.h"
#include "devserver/families/Runes.h"
#include "devserver/families/Teams.h"
#include "devserver/families/Treasures.h"
#include "devserver/Family.h"
#include "devserver/Stall.h"
#include "msgmatrix.pb.h"
#include "msgreave.pb.h"

namespace plorx::devserver {
namespace {

// clang-format off
enum Opt { kInfo = 1, kLog, kRanks, kGoods, kBuy = 6, kOthers, kLeave, kResult, kRefresh, kWindow };
// clang-format on
constexpr int kClosed = 1200, kEnergyLess = 308, kCoinsLess = 1384, kSold = 401;
// Seconds of the day: the contest runs from half past midnight until half an hour before the next
// midnight.
constexpr int kOpens = 30 * kMinute, kCloses = kDay - 30 * kMinute;
constexpr int kFightEnergy = 2, kFreeRefreshes = 3, kRefreshPrice = 20;
constexpr int kWinScore = 10, kLossScore = 2, kWinCoins = 10;
constexpr int kOpponents = 5, kLogged = 30, kListed = 50;
constexpr int kFirstTitle = 6, kLastTitle = 9;

// The stock is one fixed good at 120, then one fragment from each run of eight ids, the last run
// cut off at kLastFragment. A fragment comes in one to three pieces at 50 each, so two cost 100.
const Stall kShop{"plunder.shop", kPlunderCoins, 20, 3, kCoinsLess, kSold, [](Dice& dice) {
                    std::vector<Stall::Good> goods{{{30000, 1}, 120}};
                    constexpr int kRange = 8;  // one of each, so that none comes twice
                    for (int first = kFirstFragment; first <= kLastFragment; first += kRange) {
                      const int last = std::min(first + kRange - 1, kLastFragment);
                      const int count = dice.between(1, 3);
                      goods.push_back({{drawFragment(dice, first, last), count}, 50 * count});
                    }
                    return goods;
                  }};

// An even gid belongs to camp 1, an odd one to camp 2.
int campOf(int gid) { return 1 + gid % 2; }

// --- scores ---

// Of the person at this place of the crowd; the stronger tend to more.
int scoreAt(int place, int day) {
  // Seeded by place and day alone, so the same question gets the same score and nothing need be
  // stored; payOut can still ask about yesterday. The last place rolls 1 to 20, hence scores 2 to
  // 40, and the upper end grows by one roll for every two places further up.
  return kLossScore * Dice({place, day}).between(1, 20 + (Crowd::kSize - place) / 2);
}

int scoreOf(Visit& visit, const Person& person) {
  // The place is the distance from the start of the crowd's array, so `person` must be an element
  // of that array, never a copy or the result of selfOf.
  return scoreAt(static_cast<int>(&person - visit.crowd().all().data()), dayOf(visit.now));
}

// 0 without a score. He stands before his equals.
int ownRank(Visit& visit, int day) {
  const int score = visit.number("plunder.score");
  if (score == 0) return 0;
  int rank = 1;
  // Only higher scores push him down: with two people above him and three equal he is third.
  for (int place = 0; place < Crowd::kSize; ++place) rank += scoreAt(place, day) > score;
  return rank;
}

// In the week of that time, by the crowd's scores of its seven days.
int weeklyRank(int score, int time) {
  // Steps back to Monday: from a Wednesday, (3 + 6) % 7 = 2 days, from a Sunday 6.
  const int monday = dayOf(time) - (weekdayOf(time) + 6) % 7;
  int rank = 1;
  for (int place = 0; place < Crowd::kSize; ++place) {
    int sum = 0;
    for (int day = monday; day < monday + 7; ++day) sum += scoreAt(place, day);
    rank += sum > score;
  }
  return rank;
}

int killsOf(Visit& visit, int camp) {
  // Both camps gain one kill every five minutes while the contest is open, 144 by noon. The clamp
  // holds the count still before opening and after closing.
  const int fought = std::clamp(secondOfDay(visit.now), kOpens, kCloses) / (5 * kMinute);
  const int own = camp == campOf(visit.gid()) ? visit.number("plunder.kills") : 0;
  // The base is seeded by day and camp, so it doesn't jump from one answer to the next; only the
  // player's own kills can shift the gap between the camps within a day.
  return Dice({dayOf(visit.now), camp}).between(200, 260) + fought + own;
}

// Who has no score yet sees the least.
Items rankReward(int rank) {
  // Rank 0 must be tested first, or it would pass for one of the top three. Rank 7 has a share of
  // 6: 180 coins, 30000 silver and 6 of item 30000.
  const int share = rank == 0 || rank > kListed ? 1 : rank <= 3 ? 10 : rank <= 10 ? 6 : 3;
  return {{kPlunderCoins, 30 * share}, {kSilver, 5000 * share}, {30000, share}};
}

// A score of 250 gives 3 pieces; from 1900 on it stays at 20.
Items weeklyGift(int score) { return {{30000, 1 + std::min(score / 100, 19)}}; }

// --- opponents and fights ---

MsgCopyTeam& teamOf(Visit& visit) { return visit.kept<MsgCopyTeam>("plunder.team"); }

// Written to two places, the kept team and the matrix answer's reave_attack; change the team only
// through here or they drift apart. The matrix holds just the cards.
void storeTeam(Visit& visit, const MsgCopyTeam& team) {
  teamOf(visit) = team;
  *visit.state<MsgAnsMatrix>().mutable_team_info()->mutable_reave_attack() = team.card_list();
}

std::vector<int>& opponentsOf(Visit& visit) { return visit.list("plunder.offered"); }
std::vector<int>& foughtToday(Visit& visit) { return visit.list("plunder.fought"); }

// Those of the other camp whom he has not fought today. The more he has, the further he looks.
std::vector<int> enemiesNear(Visit& visit) {
  const std::vector<int>& fought = foughtToday(visit);
  std::vector<int> enemies;
  // Peers come from both camps and some have been fought, so far more than five are asked for: 40
  // at first, 60 after ten fights.
  for (const Person* peer : peersOf(visit, 8 * kOpponents + 2 * static_cast<int>(fought.size()))) {
    if (campOf(peer->gid) != campOf(visit.gid()) && !contains(fought, peer->gid)) {
      enemies.push_back(peer->gid);
    }
  }
  return enemies;
}

void drawOpponents(Visit& visit) {
  std::vector<int> others = enemiesNear(visit);
  // The counter makes each draw differ from the last, though gid and count fix its result.
  Dice({visit.gid(), ++visit.number("plunder.draws")}).shuffle(others);
  // Moves those not on offer now to the front, so that a new draw shows new faces and old ones
  // only fill the gaps. It reads the old list, which may therefore be overwritten only afterwards.
  std::ranges::stable_partition(others,
                                [&](int gid) { return !contains(opponentsOf(visit), gid); });
  // With fewer enemies left the offer is simply shorter.
  others.resize(std::min<size_t>(others.size(), kOpponents));
  opponentsOf(visit) = others;
}

auto& logOf(Visit& visit) { return *visit.kept<MsgAnsReave>("plunder.log").mutable_reave_log(); }

// Gives the score of the fight.
int countFight(Visit& visit, const Person& other, bool won, int time) {
  // The score after any favour is what all the counters and the log below get.
  const int score = favoured(visit, Favour::plunder, won ? kWinScore : kLossScore);
  foughtToday(visit).push_back(other.gid);
  int& streak = visit.number("plunder.streak");
  // A loss ends the streak, so the log entry below shows 0 for it; a win's entry counts itself.
  streak = won ? streak + 1 : 0;
  visit.number("plunder.kills") += won;
  visit.number("plunder.score") += score;
  visit.number("plunder.weekScore") += score;

  auto& log = logOf(visit);
  // Makes room by dropping the oldest entry, so the log holds at most 30, oldest first.
  if (log.size() == kLogged) log.DeleteSubrange(0, 1);
  MsgReaveLogUnit& entry = *log.Add();
  entry.set_time(time);
  entry.set_result(won);
  entry.set_role_name(other.info.nick_name());
  entry.set_win_num(streak);
  entry.set_score(score);
  return score;
}

// The week's score, the log and the count of draws are left alone, since they outlast the day.
void beginDay(Visit& visit) {
  for (const char* daily : {"plunder.score", "plunder.kills", "plunder.streak"}) {
    visit.number(daily) = 0;
  }
  opponentsOf(visit).clear();
  foughtToday(visit).clear();
}

// The veteran's fights of yesterday and today, made when he first comes to look.
void inventPast(Visit& visit) {
  // Clears the mark while reading it, so the past is made only once.
  if (std::exchange(visit.number("plunder.pastToCome"), 0) == 0) return;
  // Taken once for both days, and `fights` runs on across the two calls, so today's four opponents
  // come after yesterday's four in the list.
  const std::vector<int> enemies = enemiesNear(visit);
  size_t fights = 0;
  const auto fight = [&](std::initializer_list<bool> results, int time) {
    for (const bool won : results) {
      countFight(visit, *visit.crowd().find(enemies[fights++]), won, time += kMinute);
    }
  };
  fight({true, false, true, true}, visit.now - kDay);
  // Acts as the midnight between the two days: yesterday's fights stay in the log and the week's
  // score but leave today's counters.
  beginDay(visit);
  // Starts an hour ago, but not before midnight, so that today's fights don't slip into yesterday.
  // They follow a minute apart.
  fight({false, true, true, true}, std::max(visit.now - kHour, midnightBefore(visit.now)));
}

// --- what answers tell ---

void tellOpponents(Visit& visit, MsgAnsReave& answer) {
  // giveLeave calls needShown with the same name and list, so the two must be kept in step.
  visit.showed("plunder.opponents", opponentsOf(visit));
  for (const int gid : opponentsOf(visit)) {
    const Person& person = *visit.crowd().find(gid);
    MsgReaveRavenUnit& row = *answer.add_raven_list();
    row.set_gid(person.gid);
    // Someone already fought stays in the list, marked, until the next draw.
    row.set_fight_flag(contains(foughtToday(visit), gid));
    row.set_fighting(person.power);
    row.set_score(scoreOf(visit, person));
    row.set_head(person.info.head());
    row.set_role_name(person.info.nick_name());
    row.set_team_level(person.info.team_level());
    row.set_vip_level(person.info.vip_level());
  }
}

void tellContest(Visit& visit, MsgReaveInfo& info) {
  info.set_begin_time(kOpens);
  info.set_end_time(kCloses);
  info.set_group_id(campOf(visit.gid()));
  info.set_black_kill(killsOf(visit, 1));
  info.set_white_kill(killsOf(visit, 2));
  // No camp leads on a tie or before the opening.
  if (info.black_kill() != info.white_kill() && secondOfDay(visit.now) > kOpens) {
    info.set_win_group_id(info.black_kill() > info.white_kill() ? 1 : 2);
  }
  info.set_score(visit.number("plunder.score"));
  info.set_weekly_score(visit.number("plunder.weekScore"));
  info.set_my_kill(visit.number("plunder.kills"));
  info.set_last_kill(visit.number("plunder.streak"));
  info.set_my_rank_no(ownRank(visit, dayOf(visit.now)));
  // Reads the rank back from `info`, so it must be set first; the same goes for the weekly score
  // below.
  visit.show(rankReward(info.my_rank_no()), info.mutable_item_list());
  visit.show(weeklyGift(info.weekly_score()), info.mutable_week_item_list());
  // One counter gives both numbers: after five refreshes 0 free ones are left and 2 were paid.
  const int refreshes = visit.today("plunder.refreshes");
  info.set_refresh_times(std::max(0, kFreeRefreshes - refreshes));
  info.set_manual_times(std::max(0, refreshes - kFreeRefreshes));
  info.set_refresh_limit(kFreeRefreshes);
  info.set_refresh_gold(kRefreshPrice);
  info.set_token(visit.amount(kPlunderCoins));
}

// --- the operations ---

void tellAll(Visit& visit, const MsgReqReave&, MsgAnsReave& answer) {
  // Draws only when there is no offer, so that looking again doesn't swap the opponents for free.
  if (opponentsOf(visit).empty()) drawOpponents(visit);
  if (teamOf(visit).card_list().empty()) storeTeam(visit, bestTeam(visit));
  tellOpponents(visit, answer);
  tellTeam(visit, teamOf(visit), *answer.mutable_attack_team());
}

void offerOthers(Visit& visit, const MsgReqReave&, MsgAnsReave& answer) {
  // The count is compared before it rises: the first three see 0, 1 and 2 and are free, the fourth
  // of the day costs 20.
  if (visit.today("plunder.refreshes")++ >= kFreeRefreshes) visit.take(kGold, kRefreshPrice);
  drawOpponents(visit);
  tellOpponents(visit, answer);
}

void giveLeave(Visit& visit, const MsgReqReave& request, MsgAnsReave& answer) {
  const std::vector<int>& opponents = opponentsOf(visit);
  const int row = request.obj_index();
  need(secondOfDay(visit.now) > kOpens && secondOfDay(visit.now) < kCloses, kClosed);
  // Only checked here; takeResult takes the energy once the fight is over.
  need(visit.amount(kEnergy) >= kFightEnergy, kEnergyLess);
  visit.needShown("plunder.opponents", opponents);
  // Rows count from 1, hence the - 1. The bounds are tested first, so that opponents[row - 1] is
  // read only for a row that exists.
  need(
      row >= 1 && row <= std::ssize(opponents) && !contains(foughtToday(visit), opponents[row - 1]),
      errorcodes::ERROR_PARAM_VALUE_INVALID);
  // Only cards, trump and charm are taken over from the request. checkTeam comes before storeTeam,
  // so a team it refuses isn't kept.
  MsgCopyTeam team;
  *team.mutable_card_list() = request.team_info().card_list();
  team.set_trump_id(request.team_info().trump_id());
  team.set_charm_id(request.team_info().charm_id());
  checkTeam(visit, team);
  storeTeam(visit, team);

  const Person& other = *visit.crowd().find(opponents[row - 1]);
  // Remembered for takeResult, which gets no opponent from the request. A later leave replaces it.
  visit.number("plunder.opponent") = other.gid;
  *answer.mutable_role_info() = other.info;
  *answer.mutable_comm_team() = holdingGround(other.team);
  *answer.mutable_summon_card_info() = summonsOf(visit.tables(), fullTeam(visit, team), other.team);
  tellTeam(visit, team, *answer.mutable_attack_team());
}

// Of the fight that was allowed last, also when the window has closed since.
void takeResult(Visit& visit, const MsgReqReave& request, MsgAnsReave& answer) {
  // Reading the opponent also clears it, so that each leave serves for one result.
  const Person* other = visit.crowd().find(std::exchange(visit.number("plunder.opponent"), 0));
  need(other != nullptr, errorcodes::ERROR_PARAM_VALUE_INVALID);
  const bool won = request.reave_result().fight_result() == 1;
  visit.take(kEnergy, kFightEnergy);
  useRunes(visit, request.reave_result().charm_list());
  answer.set_battle_score(countFight(visit, *other, won, visit.now));
  visit.did(deed::plunderFought);
  // A loss still costs energy and brings its score, but no coins.
  if (!won) return;
  visit.give(kPlunderCoins, kWinCoins);
  visit.did(deed::plunderWon);
}

void listFights(Visit& visit, const MsgReqReave&, MsgAnsReave& answer) {
  // Copied backwards, so the newest fight comes first. dateBack then works on the answer's copy,
  // not on the kept log.
  answer.mutable_reave_log()->Add(logOf(visit).rbegin(), logOf(visit).rend());
  dateBack(visit, *answer.mutable_reave_log());
}

void listBest(Visit& visit, const MsgReqReave&, MsgAnsReave& answer) {
  const Person self = selfOf(visit);
  // He goes in first and the sort is stable, so he stays ahead of his equals, which agrees with
  // ownRank.
  std::vector<std::pair<int, const Person*>> scores{{visit.number("plunder.score"), &self}};
  for (const Person& person : visit.crowd().all()) {
    scores.emplace_back(scoreOf(visit, person), &person);
  }
  std::ranges::stable_sort(scores, std::greater(), [](const auto& entry) { return entry.first; });
  scores.resize(kListed);

  MsgReaveRank& ranks = *answer.mutable_rank_info();
  // Told apart from the list, as he may stand below the 50 rows.
  ranks.set_my_rank_no(ownRank(visit, dayOf(visit.now)));
  ranks.set_my_group_id(campOf(self.gid));
  ranks.set_my_score(visit.number("plunder.score"));
  for (const auto& [score, person] : scores) {
    MsgReaveRankUnit& row = *ranks.add_rank_list();
    // The row has been added already, so the size is its own rank, starting at 1.
    row.set_rank_no(ranks.rank_list_size());
    row.set_score(score);
    row.set_gid(person->gid);
    row.set_group_id(campOf(person->gid));
    row.set_name(person->info.nick_name());
    row.set_head(person->info.head());
    row.set_level(person->info.team_level());
    row.set_vip_level(person->info.vip_level());
  }
}

void serveShop(Visit& visit, const MsgReqReave& request, MsgAnsReave& answer) {
  // Buying and refreshing come before the shop is told, so the answer shows the stock and coins
  // left afterwards.
  if (request.opt() == kBuy) kShop.buy(visit, request.shop_id());
  if (request.opt() == kRefresh) kShop.refresh(visit);
  MsgReaveShop& shop = *answer.mutable_shop_info();
  shop.set_token(visit.amount(kPlunderCoins));
  shop.set_reset_token(kShop.refreshPrice);
  shop.set_reset_limit(kShop.refreshLimit);
  shop.set_reset_times(kShop.refreshes(visit));
  for (const Stall::Offer& offer : kShop.offers(visit)) {
    MsgReaveShopUnit& unit = *shop.add_item_list();
    unit.set_shop_id(offer.number);
    unit.set_buy_num(offer.sold);
    *unit.mutable_shop_item() = offer.itemAndPrice[0];
    *unit.mutable_cost_item() = offer.itemAndPrice[1];
  }
}

// Every answer tells the whole contest: the client forgets what one leaves out.
void tellWindow(Visit& visit, const MsgReqReave&, MsgAnsReave& answer) {
  tellContest(visit, *answer.mutable_reave_info());
}

template <auto operation>
void serve(Visit& visit, const MsgReqReave& request, MsgAnsReave& answer) {
  // The past must exist before the operation reads scores, log or opponents, and the contest is
  // told last so that it includes what the operation changed.
  inventPast(visit);
  operation(visit, request, answer);
  tellWindow(visit, request, answer);
}

void payOut(Visit& visit) {
  // A day back lies in the day that has ended. Its rank must be worked out before beginDay wipes
  // the score it rests on.
  const int then = visit.now - kDay;
  if (const int rank = ownRank(visit, dayOf(then)); rank > 0) {
    sendMail(visit, fmt::format("您在夺宝大会中排名第{}，这是您的排名奖励。", rank),
             rankReward(rank));
  }
  beginDay(visit);
  // Within the same week the weekly score goes on growing; gift and title wait for the change of
  // week.
  if (weekOf(then) == weekOf(visit.now)) return;
  if (const int score = std::exchange(visit.number("plunder.weekScore"), 0); score > 0) {
    sendMail(visit, fmt::format("您本周在夺宝大会中获得{}积分，这是您的每周礼包。", score),
             weeklyGift(score));
    // Passes `then`, since visit.now already belongs to the new week and would compare him with
    // the wrong seven days.
    giveTitleOfRank(visit, weeklyRank(score, then), kFirstTitle, kLastTitle);
  }
}

}  // namespace

void addPlunder(Rules& rules) {
  rules.answer(msgType_Reave, {kInfo}, serve<tellAll>);
  rules.answer(msgType_Reave, {kOthers}, serve<offerOthers>);
  rules.answer(msgType_Reave, {kLeave}, serve<giveLeave>);
  rules.answer(msgType_Reave, {kResult}, serve<takeResult>);
  rules.answer(msgType_Reave, {kLog}, serve<listFights>);
  rules.answer(msgType_Reave, {kRanks}, serve<listBest>);
  rules.answer(msgType_Reave, {kGoods, kBuy, kRefresh}, serve<serveShop>);
  // Goes without `serve`, which would tell the contest twice; asking for the window alone doesn't
  // invent a veteran's past.
  rules.answer(msgType_Reave, {kWindow}, tellWindow);
  rules.on<NewDay>(payOut);
  rules.on<VeteranPlayed>([](Visit& visit) {
    // Only marks the past as due; `serve` makes it at the first request that goes through it.
    visit.number("plunder.pastToCome") = 1;
    visit.give(kPlunderCoins, 500);
  });
}

}  // namespace plorx::devserver
