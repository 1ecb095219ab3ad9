// The timed activities. Only what the player has done and claimed is kept: every status is worked
// out from that when it is asked for.
#include <set>

#include "devserver/Crowd.h"
#include "devserver/families/Campaign.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Vip.h"
#include "devserver/Family.h"
#include "msgactred.pb.h"
#include "msgcard.pb.h"
#include "msgcardcollect.pb.h"
#include "msgcarnival.pb.h"
#include "msgchargegift.pb.h"
#include "msgchargerank.pb.h"
#include "msgconsumerank.pb.h"
#include "msgdaycharge.pb.h"
#include "msgdayfirst.pb.h"
#include "msgdayscharge.pb.h"
#include "msgdaysconsume.pb.h"
#include "msgdiscount.pb.h"
#include "msgequip.pb.h"
#include "msgfightrank.pb.h"
#include "msgfirst.pb.h"
#include "msgfund.pb.h"
#include "msgincreasedrop.pb.h"
#include "msgincreaseexp.pb.h"
#include "msgincreaseratio.pb.h"
#include "msginstance.pb.h"
#include "msgmonthwelfare.pb.h"
#include "msgrolelevelup.pb.h"
#include "msgservercharge.pb.h"
#include "msgsumcharge.pb.h"
#include "msgsumconsume.pb.h"
#include "msgtreasure.pb.h"
#include "msgtrump.pb.h"
#include "msgwechat.pb.h"
#include "msgwelfare.pb.h"
#include "player/RewardOrder.h"
#include "tables/columns/Activities.h"
#include "tables/columns/ActivitiesTwo.h"
#include "tables/columns/Items.h"

namespace plorx::devserver {
namespace {

// clang-format off
enum Type {
  spending = 1, fund, welfare, topUps, dailyTopUp, monthCard, allTopUps, gifts, carnival, bowl,
  share, topUpRank, spendingRank, doubleDrop, doubleExp, sweepDrop, firstTopUps, levelRush, sets,
  sale, powerRank, topUpDays, spendingDays, kLastType = spendingDays
};
// clang-format on
enum Opt { kQuery = 1, kClaim, kThird };
constexpr int kNoSuchGoods = 400, kBoughtAlready = 402, kClaimedAlready = 603, kNotEarned = 607,
              kOver = 608;
constexpr int kRoundDays = 8, kRankedDays = 3, kForever = 100 * 365;
constexpr int kFundCost = 1000, kFundVip = 2, kOtherBuyers = 320, kOthersToppedUp = 150;

// --- the calendar: days count from 0, the day on which the role was made ---

int& firstDay(Visit& visit) {
  int& day = visit.number("activity.firstDay");
  if (day == 0) day = dayOf(visit.now);
  return day;
}

int today(Visit& visit) { return std::max(0, dayOf(visit.now) - firstDay(visit)); }
int beginningOf(Visit& visit, int day) { return (firstDay(visit) + day) * kDay - kTimeZone; }

// An event counts from its first day to before `end`, and can be claimed to before `closed`.
struct Period {
  int first, end, closed;
};

Period periodOf(Visit& visit, Type type) {
  const bool once =
      type == carnival || type == firstTopUps || type == levelRush || type == powerRank;
  const int first = once ? 0 : today(visit) / kRoundDays * kRoundDays;
  const auto ranking = [&](int constant) {
    const auto days = visit.tables().getActivityRankAwardDay(constant).value_or(0);
    return Period{first, first + kRankedDays, first + kRankedDays + static_cast<int>(days)};
  };
  if (type == topUpRank) return ranking(113);
  if (type == spendingRank) return ranking(114);
  if (type == powerRank) return ranking(115);
  if (type == fund || type == welfare || type == share) return {0, kForever, kForever};
  const int end = first + (type == topUpDays || type == spendingDays ? 5 : 7);
  return {first, end, end};
}

bool runs(Visit& visit, Type type) { return today(visit) < periodOf(visit, type).closed; }

// All times are 0 once it is over.
template <class Answer>
void tellTimes(Visit& visit, Type type, Answer& answer) {
  const Period period = periodOf(visit, type);
  const auto time = [&](int day, int less) {
    return runs(visit, type) ? beginningOf(visit, day) - less : 0;
  };
  if constexpr (requires { answer.beg_time(); }) {
    answer.set_beg_time(time(period.first, 0));
    answer.set_end_time(time(period.end, 1));
  } else if constexpr (requires { answer.start_second(); }) {
    answer.set_start_second(time(period.first, 0));
    answer.set_end_second(time(period.end, 1));
  }
  if constexpr (requires { answer.remain_second(); }) {
    answer.set_remain_second(std::max(0, time(period.end, 0) - visit.now));
  }
  if constexpr (requires { answer.award_second(); })
    answer.set_award_second(time(period.closed, 1));
  if constexpr (requires { answer.award_end_time(); }) {
    answer.set_award_beg_time(time(period.end, 0));
    answer.set_award_end_time(time(period.closed, 1));
  }
  if constexpr (requires { answer.day(); }) answer.set_day(today(visit) - period.first + 1);
}

// --- what the player has done ---

// A list of days, each followed by an amount of premium currency.
struct Journal {
  const char* name;

  void note(Visit& visit, int day, int gold) const {
    std::vector<int>& list = visit.list(name);
    list.insert(list.end(), {day, gold});
  }
  std::vector<int> amounts(Visit& visit, int first, int end) const {
    const std::vector<int>& list = visit.list(name);
    std::vector<int> found;
    for (size_t i = 0; i + 1 < list.size(); i += 2) {
      if (list[i] >= first && list[i] < end) found.push_back(list[i + 1]);
    }
    return found;
  }
  int sum(Visit& visit, int first, int end) const {
    int64_t total = 0;
    for (const int gold : amounts(visit, first, end)) total += gold;
    return static_cast<int>(std::min<int64_t>(total, 2'000'000'000));
  }
  int during(Visit& visit, Type type) const {
    const Period period = periodOf(visit, type);
    return sum(visit, period.first, period.end);
  }
  int on(Visit& visit, int day) const { return sum(visit, day, day + 1); }
};
constexpr Journal kToppedUp{"activity.toppedUp"}, kSpent{"activity.spent"};

// A list that is empty again when another day is named.
std::vector<int>& listSince(Visit& visit, const std::string& name, int day) {
  if (std::exchange(visit.number(name + ".since"), day) != day) visit.list(name).clear();
  return visit.list(name);
}

int& hasFund(Visit& visit) { return visit.number("activity.fund"); }
// As it was when the ranking ended.
int& rankedPower(Visit& visit) { return visit.number("activity.power"); }

// What an event's title shows, and most tiers ask for.
int counterOf(Visit& visit, Type type) {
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

struct Ranked {
  const Person* other;  // null for the player
  int value;
};

// The stronger one of the crowd is, the more he has paid.
std::vector<Ranked> rankingOf(Visit& visit, Type type) {
  std::vector<Ranked> ranking;
  for (const Person& other : visit.crowd().all()) {
    const int share = (type == topUpRank ? 440 : 3000) / (static_cast<int>(ranking.size()) + 1);
    ranking.push_back({&other, type == powerRank ? other.totalPower : 10 * share});
  }
  if (const int own = counterOf(visit, type); own > 0) ranking.push_back({nullptr, own});
  std::ranges::stable_sort(ranking, std::greater{}, &Ranked::value);
  ranking.resize(kRankedPlayers);
  return ranking;
}

// Once the ranking has ended: whether his place is below `above`, and this one or better.
bool holdsPlace(Visit& visit, Type type, int above, int last) {
  if (today(visit) < periodOf(visit, type).end) return false;
  const std::vector<Ranked> ranking = rankingOf(visit, type);
  const Ranked* own = findIn(ranking, &Ranked::other, nullptr);
  return own && own - ranking.data() >= above && own - ranking.data() < last;
}

// --- the carnival's tasks ---

constexpr int kLogin = 31, kHalfPrice = 32, kArenaRank = 12;

int furthestStage(Visit& visit, StageKind kind) {
  const MsgAnsInstance& campaign = visit.state<MsgAnsInstance>();
  const auto& map = kind == plot_elite ? campaign.elite_info() : campaign.chapter_info();
  for (auto chapter = map.chapter_list().rbegin(); chapter != map.chapter_list().rend();
       ++chapter) {
    const auto& stages = chapter->section_list();
    for (auto stage = stages.rbegin(); stage != stages.rend(); ++stage) {
      if (starsOf(visit, stage->id(), kind) > 0) return stage->id();
    }
  }
  return 0;
}

int carnivalProgress(Visit& visit, const Row& task) {
  const int least = task.whole(WEEK_PART_CONF_param2);
  const auto count = [](const auto& list, auto test) {
    return static_cast<int>(std::ranges::count_if(list, test));
  };
  const auto cards = [&](auto value) {
    return count(visit.state<MsgAnsCard>().card_list(), [&](const MsgCardUnit& card) {
      return (card.*value)() >= least && ownedCard(visit, card.id());
    });
  };
  switch (task.whole(WEEK_PART_CONF_type)) {
    case 1:
      return visit.role().team_level();
    case 2:
      return cards(&MsgCardUnit::stage);
    case 8:
      return furthestStage(visit, plot_normal);
    case 9:
      return furthestStage(visit, plot_elite);
    case 10:
    case 11:
      return count(visit.state<MsgAnsTrump>().trump_info().trump_list(), [&](const auto& treasure) {
        return treasure.is_active() && treasure.level() >= least;
      });
    case kArenaRank:
      return visit.number("arena.best");
    case 13:
      return visit.role().total_fight();
    case 14:
      return cards(&MsgCardUnit::level);
    case 16:
      return visit.total(deed::arenaFought);
    case 21:
      return visit.total(deed::caveRaided);
    case 22:
      return visit.total(deed::boardExplored);
    case 23:
      return visit.total(deed::pieceStrengthened);
    case 25:
      return visit.total(deed::pieceRefined);
    case 26:
      return visit.total(deed::cardRanked);
    case 33:
      return count(visit.state<MsgAnsEquip>().equip_list().equip_info(), [&](const auto& piece) {
        const Row item = visit.tables().getDaoJuCSVFile().getRowDataByKey(piece.cfg_id());
        return piece.is_puton() && item.whole(DAOJU_XuQiuDengJi) >= least;
      });
    default:
      return 0;
  }
}

bool isCarnivalTaskDone(Visit& visit, const Row& task) {
  const int type = task.whole(WEEK_PART_CONF_type), aim = task.whole(WEEK_PART_CONF_param1);
  if (type == kLogin || type == kHalfPrice) return true;
  const int progress = carnivalProgress(visit, task);
  return type == kArenaRank ? progress > 0 && progress <= aim : progress >= aim;
}

// --- the tiers ---

struct Tiers;
// How often the player has earned one.
using Earned = int (*)(Visit&, const Tiers&, const Row& tier);

struct Tiers {
  Type type;
  const QKCSVFile& (GameTables::*sheet)();
  int firstItem, pairs;  // the columns of its rewards
  Earned earned;
  enum Kind { plain, daily, sums } kind = plain;  // claimed anew each day; for numbers of days

  const QKCSVFile& table(Visit& visit) const { return (visit.tables().*sheet)(); }
  std::vector<int>& claims(Visit& visit) const {
    return listSince(visit, "activity.claims." + std::to_string(type) + (kind == sums ? "s" : ""),
                     kind == daily ? today(visit) : periodOf(visit, type).first);
  }
  int claimed(Visit& visit, const Row& tier) const {
    return static_cast<int>(std::ranges::count(claims(visit), tier.whole(0)));
  }
  int status(Visit& visit, const Row& tier) const {
    const int taken = claimed(visit, tier);
    if (runs(visit, type) && taken < earned(visit, *this, tier)) return REWARD_CLAIMABLE;
    return taken > 0 ? REWARD_CLAIMED : REWARD_WAITING;
  }
};

const Tiers& tiersOf(Type type, bool sums = false);

// The second column of most tables is what a tier needs.
int needOf(const Row& tier) { return tier.whole(1); }

int byCounter(Visit& visit, const Tiers& tiers, const Row& tier) {
  return counterOf(visit, tiers.type) >= needOf(tier);
}

int byFund(Visit& visit, const Tiers&, const Row& step) {
  return hasFund(visit) && visit.role().team_level() >= needOf(step);
}

int byMonthCard(Visit& visit, const Tiers&, const Row&) { return monthCardDays(visit) > 0; }

int bySingleTopUps(Visit& visit, const Tiers&, const Row& gift) {
  const Period period = periodOf(visit, gifts);
  const auto made =
      std::ranges::count(kToppedUp.amounts(visit, period.first, period.end), needOf(gift));
  return std::min(static_cast<int>(made), gift.whole(GIFT_CHARGE_CONF_get_times));
}

int byTask(Visit& visit, const Tiers&, const Row& task) {
  return task.whole(WEEK_PART_CONF_open_day) <= today(visit) + 1 && isCarnivalTaskDone(visit, task);
}

int byCards(Visit& visit, const Tiers&, const Row& set) {
  for (int column = WJSJ_ID1; column <= WJSJ_ID4; ++column) {
    if (set.whole(column) != 0 && !ownedCard(visit, set.whole(column))) return false;
  }
  return true;
}

int byDay(Visit& visit, const Tiers& tiers, const Row& day) {
  const Journal& journal = tiers.type == spendingDays ? kSpent : kToppedUp;
  return journal.on(visit, periodOf(visit, tiers.type).first + day.whole(0) - 1) >=
         (tiers.type == firstTopUps ? 1 : needOf(day));
}

int byDays(Visit& visit, const Tiers& sums, const Row& sum) {
  const Tiers& days = tiersOf(sums.type);
  const auto reached = [&](const Row& day) { return byDay(visit, days, day) > 0; };
  return std::ranges::count_if(rowsOf(days.table(visit)), reached) >= needOf(sum);
}

int byPlace(Visit& visit, const Tiers& tiers, const Row& band) {
  const Row above = tiers.table(visit).getRowDataByKey(band.whole(0) - 1);
  return holdsPlace(visit, tiers.type, needOf(above), needOf(band));
}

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

const Tiers& tiersOf(Type type, bool sums) {
  return *std::ranges::find_if(kTiers, [&](const Tiers& tiers) {
    return tiers.type == type && (tiers.kind == Tiers::sums) == sums;
  });
}

// --- red points ---

bool isOffer(const Tiers& tiers, const Row& tier) {
  return tiers.type == carnival && tier.whole(WEEK_PART_CONF_type) == kHalfPrice;
}

void listRed(Visit& visit, MsgAnsActRed& answer) {
  std::set<int> red;
  for (const Tiers& tiers : kTiers) {
    const auto waits = [&](const Row& tier) {
      return !isOffer(tiers, tier) && tiers.status(visit, tier) == REWARD_CLAIMABLE;
    };
    if (std::ranges::any_of(rowsOf(tiers.table(visit)), waits)) red.insert(tiers.type);
  }
  answer.mutable_red_list()->Add(red.begin(), red.end());
}

void pushRed(Visit& visit) {
  MsgAnsActRed news;
  news.set_opt(kQuery);
  listRed(visit, news);
  visit.also(msgType_ActRed, news);
}

void answerLists(Visit& visit, const MsgReqActRed& request, MsgAnsActRed& answer) {
  if (request.opt() == kQuery) return listRed(visit, answer);
  for (int type = 1; type <= kLastType; ++type) {
    if (runs(visit, static_cast<Type>(type))) answer.add_valid_list(type);
  }
}

// --- the activities with tiers ---

// With `buys` it must be the carnival's offer, and else it must not.
void claim(Visit& visit, const Tiers& tiers, int id, bool buys = false) {
  const Row tier = tiers.table(visit).getRowDataByKey(id);
  need(runs(visit, tiers.type), kOver);
  need(tier && buys == isOffer(tiers, tier), kNotEarned);
  const int status = tiers.status(visit, tier);
  need(status != REWARD_CLAIMED, kClaimedAlready);
  need(status == REWARD_CLAIMABLE, kNotEarned);
  tiers.claims(visit).push_back(id);
  if (buys) visit.take(kGold, tier.whole(WEEK_PART_CONF_param4));
  if (tiers.type == fund) visit.give(kGold, tier.whole(FUND_CONF_gold_num));
  visit.give(tier.items(tiers.firstItem, tiers.pairs));
  pushRed(visit);
}

void buyFund(Visit& visit) {
  need(hasFund(visit)++ == 0, kBoughtAlready);
  need(visit.role().vip_level() >= kFundVip, errorcodes::ERROR_VIP_LEVEL_LESS);
  visit.take(kGold, kFundCost);
  pushRed(visit);
}

// The first level has no limit.
int levelRewardsLeft(int tier) {
  constexpr int kStock[] = {500, 200, 50, 10};
  return tier < 2 ? 0 : kStock[std::min<size_t>(tier - 2, std::size(kStock) - 1)];
}

// Where the client counts the entries, or the families say so, tiers that wait are left out.
template <class List>
void listTiers(Visit& visit, const Tiers& tiers, bool earnedOnly, List& list) {
  for (const Row& tier : rowsOf(tiers.table(visit))) {
    const int id = tier.whole(0), status = tiers.status(visit, tier);
    if (earnedOnly && status == REWARD_WAITING) continue;
    auto& entry = *list.Add();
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
      entry.set_count(std::max(0, levelRewardsLeft(id) - tiers.claimed(visit, tier)));
    }
  }
}

template <class Answer>
void listRanking(Visit& visit, Type type, Answer& answer) {
  for (const auto& [other, value] : rankingOf(visit, type)) {
    auto& entry = *answer.add_rank_list();
    const auto describe = [&](const auto& role) {
      entry.set_role_name(role.nick_name());
      entry.set_head(role.head());
      entry.set_team_level(role.team_level());
      entry.set_vip_level(role.vip_level());
    };
    other ? describe(other->info) : describe(visit.role());
    entry.set_index(answer.rank_list_size());
    entry.set_role_gid(other ? other->gid : visit.gid());
    if constexpr (requires { entry.charge_num(); }) entry.set_charge_num(value);
    if constexpr (requires { entry.consume_num(); }) entry.set_consume_num(value);
    if constexpr (requires { entry.total_fight(); }) entry.set_total_fight(value);
  }
}

// The families say the same under different names; each answer gets the fields that it has.
template <Type type, class Request, class Answer>
void answerTiers(Visit& visit, const Request& request, Answer& answer) {
  constexpr bool hasSums = requires { answer.sumaward_list(); };
  int id = 0;
  if constexpr (requires { request.obj_id(); }) id = request.obj_id();
  if constexpr (requires { request.index(); }) id = request.index();
  const Tiers& tiers = tiersOf(type);
  if (request.opt() == kClaim) type == fund ? buyFund(visit) : claim(visit, tiers, id);
  if (request.opt() == kThird) {
    if constexpr (requires { answer.rank_list(); }) {
      listRanking(visit, type, answer);
    } else {
      claim(visit, tiersOf(type, hasSums), id, type == carnival);
    }
  }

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

// --- the others ---

void answerBowl(Visit& visit, const MsgReqDiscount& request, MsgAnsTreasure& answer) {
  constexpr int kOthersWins = 12, kMostExtraPercent = 30;
  const QKCSVFile& draws = visit.tables().getact_treasure_conf_CSVFile();
  const int first = periodOf(visit, bowl).first;
  std::vector<int> wins = listSince(visit, "activity.wins", first);
  const auto made = [&] { return static_cast<int>(wins.size()); };
  const auto sides = [](int least) { return least * kMostExtraPercent / 100 + 1; };
  if (request.opt() == kClaim) {
    const Row draw = draws.getRowDataByKey(made() + 1);
    need(runs(visit, bowl), kOver);
    need(static_cast<bool>(draw), kBoughtAlready);
    need(visit.role().vip_level() >= made() / 2, errorcodes::ERROR_VIP_LEVEL_LESS);
    visit.take(kGold, draw.whole(Treasure_CONF_cost_num));
    const int least = draw.whole(Treasure_CONF_get_min);
    wins.push_back(least + visit.roll(sides(least)));
    visit.list("activity.wins") = wins;
    visit.give(kGold, wins.back());
    answer.set_gold_num(wins.back());
    pushRed(visit);
  }
  tellTimes(visit, bowl, answer);
  answer.set_index(made());
  answer.set_vip_level(made() / 2);
  const auto log = [&](const std::string& name, int gold) {
    MsgTreasureLog& entry = *answer.add_log_list();
    entry.set_name(name);
    entry.set_gold(gold);
  };
  Dice dice({first, bowl});
  for (int i = 0; i < kOthersWins; ++i) {
    const int least = dice.pick(rowsOf(draws)).whole(Treasure_CONF_get_min);
    const Person& winner = visit.crowd().all()[dice.roll(Crowd::kSize)];
    log(winner.info.nick_name(), least + dice.roll(sides(least)));
  }
  for (const int win : wins) log(visit.role().nick_name(), win);
}

void answerShare(Visit& visit, const MsgReqServerCharge& request, MsgAnsWechat& answer) {
  if (request.opt() == kClaim) {
    need(visit.number("activity.shared")++ == 0, kClaimedAlready);
    const Row reward = visit.tables().getact_share_conf_CSVFileCSVFile().getRowDataByKey(1);
    visit.give(reward.items(SHARE_CONF_item_id_1, 4));
  }
  answer.set_status(visit.number("activity.shared"));
}

void answerSale(Visit& visit, const MsgReqDiscount& request, MsgAnsDiscount& answer) {
  constexpr int kMostBundles = 9999;
  if (request.opt() == kClaim) {
    const Row goods =
        visit.tables().getact_discoutshop_conf_CSVFile().getRowDataByKey(request.id());
    const int bundles = request.num();
    need(runs(visit, sale), kOver);
    need(static_cast<bool>(goods), kNoSuchGoods);
    need(bundles >= 1 && bundles <= kMostBundles, errorcodes::ERROR_PARAM_VALUE_INVALID);
    visit.take(goods.whole(DISCOUNT_SHOP_CONF_cost_item_id),
               bundles * goods.whole(DISCOUNT_SHOP_CONF_discount_item_num));
    visit.give(goods.whole(DISCOUNT_SHOP_CONF_item_id),
               bundles * goods.whole(DISCOUNT_SHOP_CONF_item_num));
    pushRed(visit);
  }
  tellTimes(visit, sale, answer);
}

// They are shown, but change nothing.
template <Type type, int ratio, class Request, class Answer>
void answerBoost(Visit& visit, const Request&, Answer& answer) {
  tellTimes(visit, type, answer);
  answer.set_ratio(ratio);
  for (const int stageKind : {1, 2}) answer.add_item_list(stageKind);
}

int& firstGift(Visit& visit) { return visit.number("activity.firstGift"); }

void answerFirstGift(Visit& visit, const MsgReqFirst& request, MsgAnsFirst& answer) {
  const Items gift{{kGold, 200}, {kSilver, 100'000}, {22003, 10}, {22014, 3}};
  if (request.opt() == kClaim) {
    need(firstGift(visit) != REWARD_CLAIMED, kClaimedAlready);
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
  // The client asks for the gift only when the city is built.
  if (firstGift(visit) == REWARD_WAITING) {
    firstGift(visit) = REWARD_CLAIMABLE;
    MsgAnsFirst news;
    news.set_opt(kQuery);
    answerFirstGift(visit, {}, news);
    visit.also(msgType_FirstCharge, news);
  }
  pushRed(visit);
}

// He is on day 4, and finds claimable, waiting and claimed tiers in most lists.
void playVeteran(Visit& visit) {
  firstDay(visit) = dayOf(visit.now) - 3;
  kToppedUp.note(visit, 0, 680);
  kToppedUp.note(visit, 2, 300);
  kToppedUp.note(visit, 3, 180);
  kSpent.note(visit, 0, 2500);
  kSpent.note(visit, 2, 2000);
  rankedPower(visit) = visit.role().total_fight();
  firstGift(visit) = REWARD_CLAIMABLE;
  for (const Type type : {spending, welfare, topUps, dailyTopUp, allTopUps, firstTopUps, levelRush,
                          sets, topUpDays, spendingDays}) {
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
  rules.answer(msgType_Treasure, answerBowl);
  rules.answer(msgType_ActivityShare, answerShare);
  rules.answer(msgType_DiscountShop, answerSale);
  rules.answer(msgType_increasedrop,
               answerBoost<doubleDrop, 20000, MsgReqIncreaseDrop, MsgAnsIncreaseDrop>);
  rules.answer(msgType_increaseexp,
               answerBoost<doubleExp, 0, MsgReqIncreaseExp, MsgAnsIncreaseExp>);
  rules.answer(msgType_increaseratio,
               answerBoost<sweepDrop, 1500, MsgReqIncreaseRatio, MsgAnsIncreaseRatio>);
  rules.on<NewRole>(firstDay);
  rules.on<Done>(count);
  rules.on<TimePassed>([](Visit& visit) {
    if (today(visit) < kRankedDays) rankedPower(visit) = visit.role().total_fight();
  });
  rules.on<VeteranPlayed>(playVeteran);
}

}  // namespace plorx::devserver
