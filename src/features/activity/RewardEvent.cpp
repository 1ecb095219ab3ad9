/*
 * Brings the answers and tables of many activities into one shape, RewardEvent. kKinds ties an
 * activity type to its message, its table columns and the way entries match rows. rewardEvent()
 * reads the held answer by field names through protobuf reflection, joins its entries with the
 * table rows in readTiers(), and then corrects the few kinds that do not fit the pattern. It sends
 * nothing itself: askRewardEvent() has to bring the answer first.
 */
#include "features/activity/RewardEvent.h"

#include <google/protobuf/message.h>

#include <algorithm>
#include <string>

#include "engine/base/Guard.h"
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
#include "msgfund.pb.h"
#include "msgmonthwelfare.pb.h"
#include "msgrolelevelup.pb.h"
#include "msgservercharge.pb.h"
#include "msgsumcharge.pb.h"
#include "msgsumconsume.pb.h"
#include "msgwelfare.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/ItemTypes.h"
#include "runtime/Bounded.h"
#include "tables/columns/Activities.h"
#include "tables/columns/ActivitiesTwo.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

using Data = ActivityData;
using Tables = GameTables;

struct TierTable {
  const QKCSVFile& (Tables::*get)() = nullptr;
  // A need of -1 means that the table has no column for it. The item pairs stand side by side from
  // the column `item` on.
  int need = -1, item = -1, pairs = 0;  // columns; how many pairs of an item and its count
};

// How the entries of an answer belong to the rows of the table.
enum class Listed {
  ById,        // a tier without an entry waits
  ByPosition,  // the same, and the entries do not say whose they are
  Alone,       // nothing else is shown
};

struct Kind {
  int type;
  int message;
  TierTable tiers;
  // Filled for the activities that also reward a number of days; a null `get` means that there are
  // none.
  TierTable sums = {};
  Listed listed = Listed::ById;
};

// clang-format off
constexpr Kind kKinds[] = {
  {ACTIVITY_TYPE_TOTAL_COST, msgType_Consume,
   {&Tables::getact_sum_consume_CSVFile, 1, SUME_CONSUME_CONF_item_id_1, 5}},
  {ACTIVITY_TYPE_GROW_FUND, msgType_Fund,
   {&Tables::getact_fund_conf_CSVFileCSVFile, FUND_CONF_need_level}},
  {ACTIVITY_TYPE_PEOPLE_WELFACE, msgType_Welfare,
   {&Tables::getact_people_welfare_conf_CSVFileCSVFile, PEOPLE_WELFACE_buy_num, PEOPLE_WELFACE_item_id_1, 1},
   {}, Listed::ByPosition},
  {ACTIVITY_TYPE_RECHARGE, msgType_Recharge,
   {&Tables::getact_recharge_conf_CSVFile, SUME_CHARGE_CONF_charge_num, SUME_CHARGE_CONF_item_id_1, 5}},
  {ACTIVITY_TYPE_DAILY_RECHARGE, msgType_Daycharge,
   {&Tables::getact_daycharge_conf_CSVFile, DAY_CHARGE_CONF_charge_num, DAY_CHARGE_CONF_item_id_1, 5}},
  {ACTIVITY_TYPE_MONTH_CARD_WELFACE, msgType_MonthWelfare,
   {&Tables::getact_monthwelfare_conf_CSVFile, -1, MONTH_WEFLARE_CONF_item_id_1, 1}},
  {ACTIVITY_TYPE_PEOPLE_RECHARGE, msgType_PeopleRecharge,
   {&Tables::getact_people_recharge_conf_CSVFileCSVFile, ACTIVITY_PEOPLE_CHARGE_CONF_charge_num,
    ACTIVITY_PEOPLE_CHARGE_CONF_item_id_1, 5}},
  {ACTIVITY_TYPE_GIFT_RECHARGE, msgType_Giftcharge,
   {&Tables::getact_giftcharge_conf_CSVFile, GIFT_CHARGE_CONF_charge_num, GIFT_CHARGE_CONF_item_id_1, 4}},
  {ACTIVITY_TYPE_WEEK_PART, msgType_Carnival,
   {&Tables::getact_weekpart_conf_CSVFile, WEEK_PART_CONF_param1, WEEK_PART_CONF_item_id_1, 4}},
  {ACTIVITY_TYPE_ARCHARGE_RANK, msgType_Rechagre_Rank,
   {&Tables::getacttwo_charge_rank_CSVFile, ACTIVITY_RECHARGE_RANK_CONF_need_rank,
    ACTIVITY_RECHARGE_RANK_CONF_item_id_1, 3}},
  {ACTIVITY_TYPE_CUSTOM_RANK, msgType_Consume_Rank,
   {&Tables::getacttwo_consume_rank_CSVFile, ACTIVITY_RECHARGE_RANK_CONF_need_rank,
    ACTIVITY_RECHARGE_RANK_CONF_item_id_1, 3}},
  {ACTIVITY_TYPE_NEW_SERVER_FIRST_RECHARGE, msgType_Day_First,
   {&Tables::getacttwo_day_frist_CSVFile, -1, DAY_FIRST_itemone_id, 4},
   {&Tables::getacttwo_dayfirst_sum_CSVFile, DAY_FIRST_SUM_day, DAY_FIRST_SUM_itemone_id, 3}},
  {ACTIVITY_TYPE_FAST_LEVEL_UP, msgType_RoleLevelUp,
   {&Tables::getacttwo_level_conf_CSVFile, LVL_SEVEN_CONF_level, LVL_SEVEN_CONF_level + 1, 3},
   {}, Listed::ByPosition},
  {ACTIVITY_TYPE_COLLECT_HERO, msgType_CardCollect,
   {&Tables::getActCardCollect, -1, WJSJ_REWARD_ID1, 4}, {}, Listed::Alone},
  {ACTIVITY_TYPE_NEW_SERVER_FIGHT_RANK, msgType_FightRank,
   {&Tables::getActFightRank, ZLPH_FIGHT, ZLPH_ID1, 3}, {}, Listed::Alone},
  {ACTIVITY_TYPE_CONTAINU_RECHARGE, msgType_Recharge_Continu,
   {&Tables::getacttwo_days_charge_CSVFile, ACTIVITY_RECHARGE_CONTINU_CONF_charge_num,
    ACTIVITY_RECHARGE_CONTINU_CONF_item_id_1, 4},
   {&Tables::getacttwo_days_charge_sum_CSVFile, ACTIVITY_RECHARGE_CONTINU_CONF_charge_num,
    ACTIVITY_RECHARGE_CONTINU_CONF_item_id_1, 3}},
  {ACTIVITY_TYPE_CONTAINU_CUSTOM, msgType_Consume_Continu,
   {&Tables::getacttwo_days_consume_CSVFile, ACTIVITY_RECHARGE_CONTINU_CONF_charge_num,
    ACTIVITY_RECHARGE_CONTINU_CONF_item_id_1, 4},
   {&Tables::getacttwo_days_consume_sum_CSVFile, ACTIVITY_RECHARGE_CONTINU_CONF_charge_num,
    ACTIVITY_RECHARGE_CONTINU_CONF_item_id_1, 3}},
};
// clang-format on

const Kind& kindOf(int type) {
  const auto found = std::ranges::find(kKinds, type, &Kind::type);
  if (found == std::end(kKinds)) {
    // askRewardEvent() looks its type up here as well, so an unlisted type throws before anything
    // is sent.
    throw ScriptError("activity " + std::to_string(type) + " has no reward tiers");
  }
  return *found;
}

// The families say the same under different names; each message knows one of them.
int number(const Message& message, std::initializer_list<const char*> names) {
  for (const char* name : names) {
    // The first name that the message knows wins, even if its value is 0, so the order of the
    // names counts. If it knows none of them, the result is 0.
    if (message.GetDescriptor()->FindFieldByName(name)) return pbnumber(message, name);
  }
  return 0;
}

std::vector<RewardTier> readEntries(const Message& answer, const char* listName) {
  // The message must have a repeated field of messages by this name. That is why "sumaward_list"
  // is asked for only where the kind has sums.
  const auto* list = answer.GetDescriptor()->FindFieldByName(listName);
  std::vector<RewardTier> entries;
  for (int i = 0; i < answer.GetReflection()->FieldSize(answer, list); ++i) {
    const Message& entry = answer.GetReflection()->GetRepeatedMessage(answer, list, i);
    // Need, rewards and row are still empty here; readTiers() adds them from the table.
    entries.push_back({.id = number(entry, {"index", "id"}),
                       .status = number(entry, {"status"}),
                       .count = number(entry, {"current_process", "charge_times", "count"})});
  }
  return entries;
}

std::vector<RewardTier> readTiers(const TierTable& table, std::vector<RewardTier> entries,
                                  Listed listed) {
  const QKCSVFile& rows = (GameData::getInstance().*table.get)();
  if (listed == Listed::ByPosition) {
    // The first entry belongs to row 1, the third to row 3. This overwrites whatever id was read.
    for (size_t i = 0; i < entries.size(); ++i) entries[i].id = static_cast<int>(i) + 1;
  }
  std::vector<RewardTier> tiers;
  if (listed == Listed::Alone) {
    // The tiers keep the order of the answer, and table rows that it does not name are left out.
    tiers = std::move(entries);
  } else {
    for (int id = 1; id <= rows.getRows(); ++id) {
      const auto entry = std::ranges::find(entries, id, &RewardTier::id);
      // With five rows and entries for 2 and 4, tiers 1, 3 and 5 are made with the default status,
      // waiting, and a count of 0. An entry whose id is beyond the table is dropped.
      tiers.push_back(entry == entries.end() ? RewardTier{.id = id} : *entry);
    }
  }
  for (RewardTier& tier : tiers) {
    // The later corrections read columns of their own from this row, so it is set for every tier,
    // with or without an entry.
    tier.row = rows.getRowDataByKey(tier.id);
    tier.need = tier.row.whole(table.need);
    tier.rewards = tier.row.items(table.item, table.pairs);
  }
  return tiers;
}

// A gift can be earned several times, by one top-up each.
void takeGiftStates(std::vector<RewardTier>& tiers) {
  // The answer is read a second time because RewardTier has no field for get_timies.
  for (const MsgChargeGiftAward& award : Data::getInstance().getGiftChargeMsg().award_list()) {
    const auto tier = std::ranges::find(tiers, award.index(), &RewardTier::id);
    // Without a counted top-up, the status from the answer stands.
    if (tier == tiers.end() || tier->count == 0) continue;
    const int limit = tier->row.whole(GIFT_CHARGE_CONF_get_times);
    // With a count of 3 and get_timies 2, one is still open and the gift is claimable. At 3 and 3
    // it is claimed if the limit is 3; with a limit of 5 the status from the answer stays.
    if (award.get_timies() != tier->count) {
      tier->status = REWARD_CLAIMABLE;
    } else if (tier->count >= limit) {
      tier->status = REWARD_CLAIMED;
    }
  }
}

void takeFundRewards(std::vector<RewardTier>& tiers) {
  for (RewardTier& tier : tiers) {
    // The fund names no item columns in kKinds, so its reward is built here from the single gold
    // column.
    tier.rewards = {{ITEM_TYPE_GOLD_VALUE, tier.row.whole(FUND_CONF_gold_num)}};
  }
}

// A reward for places begins behind the places of the one before it.
void takePlaces(std::vector<RewardTier>& tiers) {
  int before = 0;
  for (RewardTier& tier : tiers) {
    // Tiers that are not for places get a range of one value and do not move `before`.
    tier.needFrom = tier.need;
    if (!isForPlaces(tier)) continue;
    // Needs of 1, 3 and 10 become the ranges 1 to 1, 2 to 3 and 4 to 10. The minimum keeps a range
    // from starting behind its own end, as when two tiers in a row both need 3: 4 is cut to 3. The
    // tiers have to come in rising order of places.
    tier.needFrom = std::min(boundedSum(before, 1), tier.need);
    before = tier.need;
  }
}

}  // namespace

RewardEvent rewardEvent(int activityType) {
  const Kind& kind = kindOf(activityType);
  const Message& answer = Data::getInstance().answer(kind.message);
  std::vector<RewardTier> entries = readEntries(answer, "award_list");

  RewardEvent event;
  event.start = number(answer, {"start_second", "beg_time"});
  // award_second goes first, as claims may run longer than the event; the line below leaves it
  // out, so that it does not count for being open.
  event.end = number(answer, {"award_second", "end_second", "end_time"});
  // This tells whether both times are set; it does not compare them with the clock.
  event.isOpen = event.start != 0 && number(answer, {"end_second", "end_time"}) != 0;
  event.day = number(answer, {"day"});
  event.reached = number(answer, {"charge_num", "gold_num", "buy_num"});
  if (kind.sums.get) {
    // One entry stands for one day with the goal reached, so their number is the progress. It must
    // be taken before the entries are moved into readTiers() below.
    event.reached = static_cast<int>(entries.size());
    event.sums = readTiers(kind.sums, readEntries(answer, "sumaward_list"), kind.listed);
  }
  event.tiers = readTiers(kind.tiers, std::move(entries), kind.listed);
  // These corrections work on finished tiers, since they read the row and the need that
  // readTiers() has set.
  if (activityType == ACTIVITY_TYPE_GIFT_RECHARGE) takeGiftStates(event.tiers);
  if (activityType == ACTIVITY_TYPE_GROW_FUND) takeFundRewards(event.tiers);
  if (activityType == ACTIVITY_TYPE_NEW_SERVER_FIGHT_RANK) takePlaces(event.tiers);
  return event;
}

void askRewardEvent(int activityType, int opt, Data::Tier tier, const Reply& reply) {
  Data::getInstance().ask(kindOf(activityType).message, opt, tier, reply);
}

// ZLPH_TYPE is a column of the power ranking's table; in a row of another table the same column
// would mean something else.
bool isForPlaces(const RewardTier& tier) { return tier.row.whole(ZLPH_TYPE) == 2; }

void sortForClaim(std::vector<RewardTier>& tiers) {
  std::vector<RewardTier> sorted;
  for (const int position : claimOrder(tiers, [](const RewardTier& tier) { return tier.status; })) {
    // The tier is moved out, so claimOrder() has to name each position exactly once; a position
    // left out would lose its tier.
    sorted.push_back(std::move(tiers[position]));
  }
  tiers = std::move(sorted);
}

}  // namespace plorx
