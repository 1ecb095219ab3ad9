// The timed activities. Only what the player has done and claimed is kept: every status is worked
// out from that when it is asked for.
#include <set>

#include "devserver/ActivityDays.h"
#include "devserver/CarnivalTasks.h"
#include "devserver/Crowd.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Mail.h"
#include "devserver/families/Vip.h"
#include "devserver/Family.h"
#include "msgactred.pb.h"
#include "msgcardcollect.pb.h"
#include "msgcarnival.pb.h"
#include "msgchargegift.pb.h"
#include "msgchargerank.pb.h"
#include "msgconsumerank.pb.h"
#include "msgdaycharge.pb.h"
#include "msgdayfirst.pb.h"
#include "msgdayscharge.pb.h"
#include "msgdaysconsume.pb.h"
#include "msgfightrank.pb.h"
#include "msgfirst.pb.h"
#include "msgfund.pb.h"
#include "msgmonthwelfare.pb.h"
#include "msgrolelevelup.pb.h"
#include "msgservercharge.pb.h"
#include "msgsumcharge.pb.h"
#include "msgsumconsume.pb.h"
#include "msgwelfare.pb.h"
#include "player/RewardOrder.h"
#include "tables/columns/Activities.h"
#include "tables/columns/ActivitiesTwo.h"

namespace plorx::devserver {
namespace {

// Works out what timed activities owe a player from his gold topped up and spent, his level, cards
// and strength, and the claims he has made. kTiers ties an activity to its table, its reward
// columns and a function that tells how often a tier was earned; Tiers::status weighs that against
// the claims, and answers, red points and lapsing all go by it. answerTiers carries out the
// request first and describes the outcome after. What lapses unclaimed gathers in a list as a day
// ends and goes out by mail once time has passed.
constexpr int kFundCost = 1000, kFundVip = 2, kOtherBuyers = 320, kOthersToppedUp = 150;

// Counts as a number, 0 before the purchase and 1 after it, so that counterOf can add it to the
// other buyers and byFund can test it.
int& hasFund(Visit& visit) { return visit.number("activity.fund"); }
// As it was when the ranking ended.
int& rankedPower(Visit& visit) { return visit.number("activity.power"); }

// What an event's title shows, and most tiers ask for.
int counterOf(Visit& visit, Activity type) {
  // The fund and the welfare share one count of buyers: 320 without the player's purchase, 321
  // with it. The day-by-day activities show today's amount, while the others add up what falls in
  // their own period. A type with no case of its own, such as topUpRank, falls through to the gold
  // topped up.
  switch (type) {
    case fund:
    case welfare:
      return kOtherBuyers + hasFund(visit);
    case spending:
    case spendingRank:
      return kSpent.during(visit, type);
    case spendingDays:
      return kSpent.on(visit, today(visit));
    case dailyTopUp:
    case topUpDays:
      return kToppedUp.on(visit, today(visit));
    case allTopUps:
      return kOthersToppedUp + kToppedUp.during(visit, type);
    case levelRush:
      return visit.role().team_level();
    case powerRank:
      return rankedPower(visit);
    default:
      return kToppedUp.during(visit, type);
  }
}

// --- the rankings ---

constexpr int kRankedPlayers = 50;

// A null pointer stands for the player himself, and holdsPlace finds him by it, so an entry for
// one of the crowd must carry its person.
struct Ranked {
  const Person* other;  // null for the player
  int value;
};

// The stronger one of the crowd is, the more he has paid.
std::vector<Ranked> rankingOf(Visit& visit, Activity type) {
  std::vector<Ranked> ranking;
  for (const Person& other : visit.crowd().all()) {
    // The share shrinks with the number of entries already made, so the crowd's order decides its
    // amounts. For top-ups the first gets 10 * 440 = 4400, the second 2200 and the third 10 * 146
    // = 1460, the division being rounded down. For spending it begins at 30000, 15000, 10000.
    const int share = (type == topUpRank ? 440 : 3000) / (static_cast<int>(ranking.size()) + 1);
    ranking.push_back({&other, type == powerRank ? other.totalPower : 10 * share});
  }
  // A player with nothing to show is left out. He is added last and the sort is stable, so at
  // equal values the crowd's people stand before him.
  if (const int own = counterOf(visit, type); own > 0) ranking.push_back({nullptr, own});
  std::ranges::stable_sort(ranking, std::greater{}, &Ranked::value);
  // This cuts the list after place 50, and the player with it if he stands lower. The list must be
  // at least that long before: resize would fill a shorter one with entries whose null pointer
  // means the player.
  ranking.resize(kRankedPlayers);
  return ranking;
}

// Once the ranking has ended: whether his place is below `above`, and this one or better.
bool holdsPlace(Visit& visit, Activity type, int above, int last) {
  // Places can still change while the ranking is on, so no band is earned before the period's end.
  if (today(visit) < periodOf(visit, type).end) return false;
  const std::vector<Ranked> ranking = rankingOf(visit, type);
  const Ranked* own = findIn(ranking, &Ranked::other, nullptr);
  // The pointer difference is his place counted from 0. With above = 3 and last = 10 it must be 3
  // to 9, which are places 4 to 10. A player who is not in the list holds no place.
  return own && own - ranking.data() >= above && own - ranking.data() < last;
}

// --- the tiers ---

struct Tiers;
// How often the player has earned one.
using Earned = int (*)(Visit&, const Tiers&, const Row& tier);

// One table of tiers and how to judge it. The first column of a row is the tier's id, and that id
// is what the claims keep, once for each time it was taken.
struct Tiers {
  Activity type;
  const QKCSVFile& (GameTables::*sheet)();
  int firstItem, pairs;  // the columns of its rewards
  Earned earned;
  enum Kind { plain, daily, sums } kind = plain;  // claimed anew each day; for numbers of days

  const QKCSVFile& table(Visit& visit) const { return (visit.tables().*sheet)(); }
  std::vector<int>& claims(Visit& visit) const {
    // The days of an activity and its sums have the same type and may have the same ids, so the
    // sums keep their claims under a name with an added "s". Daily tiers count from today rather
    // than from the start of the period, which opens them again the next day.
    return listSince(visit, "activity.claims." + std::to_string(type) + (kind == sums ? "s" : ""),
                     kind == daily ? today(visit) : periodOf(visit, type).first);
  }
  int claimed(Visit& visit, const Row& tier) const {
    return static_cast<int>(std::ranges::count(claims(visit), tier.whole(0)));
  }
  int status(Visit& visit, const Row& tier) const {
    const int taken = claimed(visit, tier);
    // Comparing counts instead of a yes or no lets a tier be taken several times. Earned three
    // times and taken once, it is claimable; taken three times, it is claimed; neither earned nor
    // taken, it waits. Once the activity no longer runs nothing is claimable, and what was taken
    // still shows as claimed.
    if (runs(visit, type) && taken < earned(visit, *this, tier)) return REWARD_CLAIMABLE;
    return taken > 0 ? REWARD_CLAIMED : REWARD_WAITING;
  }
};

// Declared ahead because byDays looks up the table of days, while kTiers has to come after the
// functions that it names.
const Tiers& tiersOf(Activity type, bool sums = false);

// The second column of most tables is what a tier needs.
int needOf(const Row& tier) { return tier.whole(1); }

int byCounter(Visit& visit, const Tiers& tiers, const Row& tier) {
  return counterOf(visit, tiers.type) >= needOf(tier);
}

int byFund(Visit& visit, const Tiers&, const Row& step) {
  return hasFund(visit) && visit.role().team_level() >= needOf(step);
}

int byMonthCard(Visit& visit, const Tiers&, const Row&) { return monthCardDays(visit) > 0; }

// Single top-ups count here, not their sum. With a need of 300, top-ups of 680, 300 and 180 earn
// the gift twice, or less often if the table's limit is lower.
int bySingleTopUps(Visit& visit, const Tiers&, const Row& gift) {
  const Period period = periodOf(visit, gifts);
  const auto made = std::ranges::count_if(kToppedUp.amounts(visit, period.first, period.end),
                                          [&](int gold) { return gold >= needOf(gift); });
  return std::min(static_cast<int>(made), gift.whole(GIFT_CHARGE_CONF_get_times));
}

int byTask(Visit& visit, const Tiers&, const Row& task) {
  // Today counts from 0 and the table's opening day from 1, so a task of day 1 is open at once. A
  // task done before its day earns nothing until that day comes.
  return task.whole(WEEK_PART_CONF_open_day) <= today(visit) + 1 && isCarnivalTaskDone(visit, task);
}

// A column with 0 is an empty place in the set and asks for nothing; one missing card among the
// others is enough to leave the set unearned.
int byCards(Visit& visit, const Tiers&, const Row& set) {
  for (int column = WJSJ_ID1; column <= WJSJ_ID4; ++column) {
    if (set.whole(column) != 0 && !ownedCard(visit, set.whole(column))) return false;
  }
  return true;
}

// The row's id is the day counted from 1, so id 1 is the first day of the period. The table of
// firstTopUps has rewards where others have the need, which is why one gold is enough there and
// needOf must not be used.
int byDay(Visit& visit, const Tiers& tiers, const Row& day) {
  const Journal& journal = tiers.type == spendingDays ? kSpent : kToppedUp;
  return journal.on(visit, periodOf(visit, tiers.type).first + day.whole(0) - 1) >=
         (tiers.type == firstTopUps ? 1 : needOf(day));
}

// Counts the days whose own tier was reached, whether or not their rewards were taken. They need
// not follow each other: days 1, 3 and 4 make three.
int byDays(Visit& visit, const Tiers& sums, const Row& sum) {
  const Tiers& days = tiersOf(sums.type);
  const auto reached = [&](const Row& day) { return byDay(visit, days, day) > 0; };
  return std::ranges::count_if(rowsOf(days.table(visit)), reached) >= needOf(sum);
}

// A row says only where its band ends, so the start comes from the row with the id before it. If
// that one ends at 3 and this one at 10, the band holds places 4 to 10.
int byPlace(Visit& visit, const Tiers& tiers, const Row& band) {
  const Row above = tiers.table(visit).getRowDataByKey(band.whole(0) - 1);
  return holdsPlace(visit, tiers.type, needOf(above), needOf(band));
}

// The table mixes two sorts of rows in one column. Outside type 2 it is the strength to reach, and
// the tier is earned as soon as he has it. In type 2 it is the last place of a band, and the first
// band begins at the top because the row above it is no band.
int byPower(Visit& visit, const Tiers& tiers, const Row& tier) {
  const auto isBand = [](const Row& row) { return row.whole(ZLPH_TYPE) == 2; };
  if (!isBand(tier)) return rankedPower(visit) >= tier.whole(ZLPH_FIGHT);
  const Row above = tiers.table(visit).getRowDataByKey(tier.whole(0) - 1);
  return holdsPlace(visit, powerRank, isBand(above) ? above.whole(ZLPH_FIGHT) : 0,
                    tier.whole(ZLPH_FIGHT));
}

using T = GameTables;
// clang-format off
constexpr Tiers kTiers[] = {
  {spending,     &T::getact_sum_consume_CSVFile,                 2, 5, byCounter},
  {fund,         &T::getact_fund_conf_CSVFileCSVFile,            0, 0, byFund},
  {welfare,      &T::getact_people_welfare_conf_CSVFileCSVFile,  2, 1, byCounter},
  {topUps,       &T::getact_recharge_conf_CSVFile,               2, 5, byCounter},
  {dailyTopUp,   &T::getact_daycharge_conf_CSVFile,              2, 5, byCounter, Tiers::daily},
  {monthCard,    &T::getact_monthwelfare_conf_CSVFile,           1, 1, byMonthCard, Tiers::daily},
  {allTopUps,    &T::getact_people_recharge_conf_CSVFileCSVFile, 2, 5, byCounter},
  {gifts,        &T::getact_giftcharge_conf_CSVFile,             3, 4, bySingleTopUps},
  {carnival,     &T::getact_weekpart_conf_CSVFile,               7, 4, byTask},
  {topUpRank,    &T::getacttwo_charge_rank_CSVFile,              2, 3, byPlace},
  {spendingRank, &T::getacttwo_consume_rank_CSVFile,             2, 3, byPlace},
  {firstTopUps,  &T::getacttwo_day_frist_CSVFile,                1, 4, byDay},
  {firstTopUps,  &T::getacttwo_dayfirst_sum_CSVFile,             2, 3, byDays, Tiers::sums},
  {levelRush,    &T::getacttwo_level_conf_CSVFile,               2, 3, byCounter},
  {sets,         &T::getActCardCollect,                          7, 4, byCards},
  {powerRank,    &T::getActFightRank,                            3, 3, byPower},
  {topUpDays,    &T::getacttwo_days_charge_CSVFile,              2, 4, byDay},
  {topUpDays,    &T::getacttwo_days_charge_sum_CSVFile,          2, 3, byDays, Tiers::sums},
  {spendingDays, &T::getacttwo_days_consume_CSVFile,             2, 4, byDay},
  {spendingDays, &T::getacttwo_days_consume_sum_CSVFile,         2, 3, byDays, Tiers::sums},
};
// clang-format on

const Tiers& tiersOf(Activity type, bool sums) {
  // The result is used without a check for the end, so a type asked for must have a row in kTiers,
  // and one asked for with sums must have a second row of that kind.
  return *std::ranges::find_if(kTiers, [&](const Tiers& tiers) {
    return tiers.type == type && (tiers.kind == Tiers::sums) == sums;
  });
}

// The carnival's half-price goods cost gold. They are therefore kept out of red points and
// lapsing, and a plain claim refuses them.
bool isOffer(const Tiers& tiers, const Row& tier) {
  return tiers.type == carnival && tier.whole(WEEK_PART_CONF_type) == kHalfPrice;
}

// --- what he has earned and not taken when it ends ---

// As item, count, item, count. It waits until he has lived through all the days.
std::vector<int>& lapsed(Visit& visit) { return visit.list("activity.lapsed"); }

// Steps by two so that a count is never taken for an item. Adding three of item 5 to {5, 2} makes
// {5, 5}, so what lapses on several days still fills one entry per item.
void addLapsed(Visit& visit, int item, int count) {
  std::vector<int>& items = lapsed(visit);
  for (size_t i = 0; i < items.size(); i += 2) {
    if (items[i] != item) continue;
    items[i + 1] += count;
    return;
  }
  items.insert(items.end(), {item, count});
}

void keepLapsing(Visit& visit) {
  for (const Tiers& tiers : kTiers) {
    // Daily tiers lapse at the end of each day that the activity runs, the others on the last day
    // before it closes.
    const bool ends =
        tiers.kind == Tiers::daily || today(visit) + 1 == periodOf(visit, tiers.type).closed;
    if (!runs(visit, tiers.type) || !ends) continue;
    for (const Row& tier : rowsOf(tiers.table(visit))) {
      // A loop, because a gift may be owed several times. Noting the claim first raises the count
      // that status compares, which is what ends the loop.
      while (!isOffer(tiers, tier) && tiers.status(visit, tier) == REWARD_CLAIMABLE) {
        tiers.claims(visit).push_back(tier.whole(0));
        for (const auto& [item, count] : tier.items(tiers.firstItem, tiers.pairs)) {
          addLapsed(visit, item, count);
        }
        // The mail is given this time instead of the time at which it is sent. If several rewards
        // lapse before that, the last one decides.
        visit.number("activity.lapsedAt") = visit.now + 1;
      }
    }
  }
}

void sendLapsed(Visit& visit) {
  Items rewards;
  // Taking the list and leaving an empty one behind makes sure that the same rewards are not
  // mailed again the next time.
  const std::vector<int> items = std::exchange(lapsed(visit), {});
  for (size_t i = 0; i < items.size(); i += 2) rewards.push_back({items[i], items[i + 1]});
  if (rewards.empty()) return;
  sendMail(visit, "活动奖励的领取期限已过，尚未领取的部分在此奉上，请仙友查收。", rewards,
           visit.number("activity.lapsedAt"));
}

// --- red points ---

void listRed(Visit& visit, MsgAnsActRed& answer) {
  // A set, because an activity with days and sums has two rows in kTiers and its type should be
  // told once.
  std::set<int> red;
  for (const Tiers& tiers : kTiers) {
    const auto waits = [&](const Row& tier) {
      return !isOffer(tiers, tier) && tiers.status(visit, tier) == REWARD_CLAIMABLE;
    };
    if (std::ranges::any_of(rowsOf(tiers.table(visit)), waits)) red.insert(tiers.type);
  }
  answer.mutable_red_list()->Add(red.begin(), red.end());
}

void answerLists(Visit& visit, const MsgReqActRed& request, MsgAnsActRed& answer) {
  if (request.opt() == kQuery) return listRed(visit, answer);
  for (int type = 1; type <= kLastType; ++type) {
    if (runs(visit, static_cast<Activity>(type))) answer.add_valid_list(type);
  }
}

// --- the activities with tiers ---

// With `buys` it must be the carnival's offer, and else it must not.
void claim(Visit& visit, const Tiers& tiers, int id, bool buys = false) {
  const Row tier = tiers.table(visit).getRowDataByKey(id);
  need(runs(visit, tiers.type), kOver);
  // The row is tested first, since isOffer reads from it. An unknown id and an offer asked for in
  // the wrong way get the same refusal.
  need(tier && buys == isOffer(tiers, tier), kNotEarned);
  const int status = tiers.status(visit, tier);
  need(status != REWARD_CLAIMED, kClaimedAlready);
  need(status == REWARD_CLAIMABLE, kNotEarned);
  tiers.claims(visit).push_back(id);
  if (buys) visit.take(kGold, tier.whole(WEEK_PART_CONF_param4));
  // The fund's row in kTiers names no reward columns, so its gold is given here and the line below
  // adds nothing for it.
  if (tiers.type == fund) visit.give(kGold, tier.whole(FUND_CONF_gold_num));
  visit.give(tier.items(tiers.firstItem, tiers.pairs));
}

void buyFund(Visit& visit) {
  need(hasFund(visit)++ == 0, kBoughtAlready);
  need(visit.role().vip_level() >= kFundVip, errorcodes::ERROR_VIP_LEVEL_LESS);
  visit.take(kGold, kFundCost);
}

// The first level has no limit.
int levelRewardsLeft(int tier) {
  constexpr int kStock[] = {500, 200, 50, 10};
  // Tier 2 has 500, tier 3 has 200, tier 4 has 50, and tier 5 and all above it have 10. The 0 for
  // the first tier stands for no limit, not for none left.
  return tier < 2 ? 0 : kStock[std::min<size_t>(tier - 2, std::size(kStock) - 1)];
}

// Where the client counts the entries, or the families say so, tiers that wait are left out.
template <class List>
void listTiers(Visit& visit, const Tiers& tiers, bool earnedOnly, List& list) {
  for (const Row& tier : rowsOf(tiers.table(visit))) {
    const int id = tier.whole(0), status = tiers.status(visit, tier);
    if (earnedOnly && status == REWARD_WAITING) continue;
    auto& entry = *list.Add();
    // The message types differ in their fields, so the compiler picks the branches by what an
    // entry has. An entry with no status tells instead how often the tier was earned and how often
    // taken.
    if constexpr (requires { entry.id(); }) {
      entry.set_id(id);
    } else {
      entry.set_index(id);
    }
    if constexpr (requires { entry.status(); }) {
      entry.set_status(status);
    } else {
      entry.set_charge_times(tiers.earned(visit, tiers, tier));
      entry.set_get_timies(tiers.claimed(visit, tier));
    }
    if constexpr (requires { entry.current_process(); }) {
      entry.set_current_process(carnivalProgress(visit, tier));
    }
    if constexpr (requires { entry.count(); }) {
      // The player's own claim is the only one that lowers the stock, from 500 to 499 for tier 2.
      // The first tier has 0, and without the max its claim would show as -1.
      entry.set_count(std::max(0, levelRewardsLeft(id) - tiers.claimed(visit, tier)));
    }
  }
}

template <class Answer>
void listRanking(Visit& visit, Activity type, Answer& answer) {
  for (const auto& [other, value] : rankingOf(visit, type)) {
    auto& entry = *answer.add_rank_list();
    const auto describe = [&](const auto& role) {
      entry.set_role_name(role.nick_name());
      entry.set_head(role.head());
      entry.set_team_level(role.team_level());
      entry.set_vip_level(role.vip_level());
    };
    other ? describe(other->info) : describe(visit.role());
    // The entry has been added already, so the size of the list is its place counted from 1.
    entry.set_index(answer.rank_list_size());
    entry.set_role_gid(other ? other->gid : visit.gid());
    if constexpr (requires { entry.charge_num(); }) entry.set_charge_num(value);
    if constexpr (requires { entry.consume_num(); }) entry.set_consume_num(value);
    if constexpr (requires { entry.total_fight(); }) entry.set_total_fight(value);
  }
}

// The families say the same under different names; each answer gets the fields that it has.
template <Activity type, class Request, class Answer>
void answerTiers(Visit& visit, const Request& request, Answer& answer) {
  constexpr bool hasSums = requires { answer.sumaward_list(); };
  int id = 0;
  if constexpr (requires { request.obj_id(); }) id = request.obj_id();
  if constexpr (requires { request.index(); }) id = request.index();
  const Tiers& tiers = tiersOf(type);
  // For the fund this option buys it, and its steps are claimed with the third option. Elsewhere
  // the third option asks for the ranking, claims a sum, or buys the carnival's offer.
  if (request.opt() == kClaim) type == fund ? buyFund(visit) : claim(visit, tiers, id);
  if (request.opt() == kThird) {
    if constexpr (requires { answer.rank_list(); }) {
      listRanking(visit, type, answer);
    } else {
      claim(visit, tiersOf(type, hasSums), id, type == carnival);
    }
  }

  // Everything from here on reads the state after the claim, so the answer shows the new status.
  tellTimes(visit, type, answer);
  listTiers(visit, tiers, hasSums || type == topUpRank || type == spendingRank,
            *answer.mutable_award_list());
  if constexpr (hasSums)
    listTiers(visit, tiersOf(type, true), true, *answer.mutable_sumaward_list());
  const int counter = counterOf(visit, type);
  if constexpr (requires { answer.charge_num(); }) answer.set_charge_num(counter);
  if constexpr (requires { answer.consume_num(); }) answer.set_consume_num(counter);
  if constexpr (requires { answer.gold_num(); }) answer.set_gold_num(counter);
  if constexpr (requires { answer.buy_num(); }) answer.set_buy_num(counter);
  if constexpr (type == fund) {
    answer.set_is_buy(hasFund(visit));
    answer.set_vip_level(kFundVip);
    answer.set_cost(kFundCost);
  }
}

// Moves from waiting to claimable with a top-up and from there to claimed.
int& firstGift(Visit& visit) { return visit.number("activity.firstGift"); }

void answerFirstGift(Visit& visit, const MsgReqFirst& request, MsgAnsFirst& answer) {
  const Items gift{{kGold, 200}, {kSilver, 100'000}, {22003, 10}, {22014, 3}};
  if (request.opt() == kClaim) {
    need(firstGift(visit) != REWARD_CLAIMED, kClaimedAlready);
    // Marks the gift as taken and tests what it was before in one step.
    need(std::exchange(firstGift(visit), REWARD_CLAIMED) == REWARD_CLAIMABLE, kNotEarned);
    visit.give(gift);
  }
  answer.mutable_first_info()->set_status(firstGift(visit));
  visit.show(gift, answer.mutable_first_info()->mutable_award());
}

void count(Visit& visit, const Done& done) {
  if (done.deed == deed::goldSpent) kSpent.note(visit, today(visit), done.times);
  if (done.deed != deed::toppedUp) return;
  kToppedUp.note(visit, today(visit), done.times);
  // Only a waiting gift changes, or a later top-up would open a claimed one again.
  if (firstGift(visit) == REWARD_WAITING) firstGift(visit) = REWARD_CLAIMABLE;
}

// He is on day 4, and finds claimable, waiting and claimed tiers in most lists.
void playVeteran(Visit& visit) {
  // This comes first, since today and the periods count from it. It makes today 3, which puts the
  // last top-up below on the current day.
  firstDay(visit) = dayOf(visit.now) - 3;
  kToppedUp.note(visit, 0, 680);
  kToppedUp.note(visit, 2, 300);
  kToppedUp.note(visit, 3, 180);
  kSpent.note(visit, 0, 2500);
  kSpent.note(visit, 2, 2000);
  rankedPower(visit) = visit.role().total_fight();
  firstGift(visit) = REWARD_CLAIMABLE;
  // Takes the first claimable tier of each list, so that claimed ones appear beside those still
  // open. The journals and the power must be filled by then, as status is worked out from them.
  for (const Activity type : {spending, welfare, topUps, dailyTopUp, allTopUps, firstTopUps,
                              levelRush, sets, topUpDays, spendingDays}) {
    const Tiers& tiers = tiersOf(type);
    for (const Row& tier : rowsOf(tiers.table(visit))) {
      if (tiers.status(visit, tier) != REWARD_CLAIMABLE) continue;
      tiers.claims(visit).push_back(tier.whole(0));
      break;
    }
  }
  tiersOf(carnival).claims(visit) = {2, 3, 4};
}

}  // namespace

void addActivities(Rules& rules) {
  rules.tellState(msgType_Act, {1});
  rules.answer(msgType_ActRed, answerLists);
  rules.answer(msgType_FirstCharge, answerFirstGift);
  rules.answer(msgType_Consume, answerTiers<spending, MsgReqSumConsume, MsgAnsSumConsume>);
  rules.answer(msgType_Fund, answerTiers<fund, MsgReqFund, MsgAnsFund>);
  rules.answer(msgType_Welfare, answerTiers<welfare, MsgReqWelfare, MsgAnsWelfare>);
  rules.answer(msgType_Recharge, answerTiers<topUps, MsgReqSumCharge, MsgAnsSumCharge>);
  rules.answer(msgType_Daycharge, answerTiers<dailyTopUp, MsgReqDayCharge, MsgAnsDayCharge>);
  rules.answer(msgType_MonthWelfare,
               answerTiers<monthCard, MsgReqMonthWelfare, MsgAnsMonthWelfare>);
  rules.answer(msgType_PeopleRecharge,
               answerTiers<allTopUps, MsgReqServerCharge, MsgAnsServerCharge>);
  rules.answer(msgType_Giftcharge, answerTiers<gifts, MsgReqChargeGift, MsgAnsChargeGift>);
  rules.answer(msgType_Carnival, answerTiers<carnival, MsgReqCarnival, MsgAnsCarnival>);
  rules.answer(msgType_Rechagre_Rank, answerTiers<topUpRank, MsgReqChargeRank, MsgAnsChargeRank>);
  rules.answer(msgType_Consume_Rank,
               answerTiers<spendingRank, MsgReqConsumeRank, MsgAnsConsumeRank>);
  rules.answer(msgType_Day_First, answerTiers<firstTopUps, MsgReqDayFirst, MsgAnsDayFirst>);
  rules.answer(msgType_RoleLevelUp, answerTiers<levelRush, MsgReqRoleLevelUp, MsgAnsRoleLevelUp>);
  rules.answer(msgType_CardCollect, answerTiers<sets, MsgReqCardCollect, MsgAnsCardCollect>);
  rules.answer(msgType_FightRank, answerTiers<powerRank, MsgReqFightRank, MsgAnsFightRank>);
  rules.answer(msgType_Recharge_Continu,
               answerTiers<topUpDays, MsgReqDaysCharge, MsgAnsDaysCharge>);
  rules.answer(msgType_Consume_Continu,
               answerTiers<spendingDays, MsgReqDaysConsume, MsgAnsDaysConsume>);
  rules.on<NewRole>(firstDay);
  rules.on<Done>(count);
  rules.on<DayEnds>(keepLapsing);
  rules.on<TimePassed>(sendLapsed);
  // Follows his strength while the ranking lasts. After that the number stays as it is, so later
  // growth changes neither his place nor the tiers.
  rules.on<TimePassed>([](Visit& visit) {
    if (today(visit) < kRankedDays) rankedPower(visit) = visit.role().total_fight();
  });
  rules.on<VeteranPlayed>(playVeteran);
}

}  // namespace plorx::devserver
