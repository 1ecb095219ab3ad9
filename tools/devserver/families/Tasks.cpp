// Tasks. Only what has been claimed is kept; progress follows from stages and deeds.
#include <array>

#include "devserver/families/Campaign.h"
#include "devserver/families/Castles.h"
#include "devserver/families/Divine.h"
#include "devserver/families/Vip.h"
#include "devserver/Family.h"
#include "msgtask.pb.h"
#include "tables/columns/System.h"
#include "tables/columns/Vip.h"
#include "tables/ModuleId.h"
#include "tables/ModuleTable.h"

namespace plorx::devserver {
namespace {

// The claim values are also part of the names under which mark() keeps its numbers, as in
// "task.3.11" for a daily task. Renumbering them would lose what has been claimed.
enum Opt { kList = 1, kClaimStory, kClaimDaily, kBrief, kClaimActivity, kClaimFate, kClaimAll = 8 };
enum Status { kOpen, kDone, kClaimed };

constexpr int kShown = 5, kFirstItem = 7, kItems = 5, kStagesOfAKind = 10000, kNotDone = 607;
constexpr int kMonthCardTask = 3, kMonthCardGold = 100, kDaysFactor = 38;
constexpr int kTokenTask = 4, kSweepToken = 22010, kVipFactor = 36;

using Units = google::protobuf::RepeatedPtrField<MsgTaskUnit>;

struct Daily {
  int id;
  Deed deed;
  int times;
};
// The ids are keys of the daily table. The last entry has a second role: listDailies shows it when
// no task is open.
constexpr Daily kDailies[] = {
    {1, deed::treasureGrown, 1},   {2, deed::silverConverted, 1}, {3, deed::wakanConverted, 1},
    {4, deed::staminaBought, 1},   {5, deed::skillRaised, 3},     {6, deed::pieceStrengthened, 3},
    {7, deed::arenaFought, 3},     {8, deed::eliteStageWon, 3},   {9, deed::defenseFought, 2},
    {10, deed::remainsFought, 1},  {11, deed::drawn, 5},          {12, deed::stageWon, 5},
    {13, deed::mountainFought, 1}, {14, deed::caveRaided, 3},     {15, deed::staminaSent, 5},
    {16, deed::pieceRefined, 5},   {17, deed::aidCardUsed, 1},    {18, deed::boardExplored, 1},
};

bool isOpen(Visit& visit, int module) {
  return visit.role().team_level() >= getModuleOpenLevel(visit.tables().getUINumCSVFile(), module);
}

// Not 0 once the task is claimed: for good, or for today.
int& mark(Visit& visit, int claim, int id) {
  const std::string name = "task." + std::to_string(claim) + "." + std::to_string(id);
  return claim == kClaimDaily || claim == kClaimActivity ? visit.today(name) : visit.number(name);
}

// The progress shown stops at the target, so 7 of 5 reads as 5. Being claimed outweighs being
// done, which keeps a task from paying twice.
MsgTaskUnit& add(Visit& visit, Units& list, int id, int progress, int target, bool claimed,
                 const Items& rewards) {
  MsgTaskUnit& task = *list.Add();
  task.set_id(id);
  task.set_task_data(std::min(progress, target));
  task.set_target_data(target);
  task.set_status(claimed ? kClaimed : progress >= target ? kDone : kOpen);
  visit.show(rewards, task.mutable_item_list());
  return task;
}

// The first ones that are not claimed. The client never empties a list, so the very last one stays.
template <class Measure>
void listInTurn(Visit& visit, Units& list, const QKCSVFile& table, int claim, Measure measure) {
  // Goes in table order until five are listed, so claiming one lets the next move up. The measure
  // gives progress and target, and is asked just for rows that are listed.
  for (int i = 0; i < table.getRows() && list.size() < kShown; ++i) {
    const Row row = *table.getRowData(i);
    const bool claimed = mark(visit, claim, row.whole(0)) != 0;
    if (claimed && !(list.empty() && i + 1 == table.getRows())) continue;
    const auto [progress, target] = measure(row);
    add(visit, list, row.whole(0), progress, target, claimed, row.items(kFirstItem, kItems));
  }
}

bool isCleared(Visit& visit, const Row& task) {
  // A target holds the kind of stage and its number: 10007 is stage 7 of kind 1. A single star is
  // enough.
  const int target = task.whole(T_ZX_TiaoZhuanId);
  return starsOf(visit, target % kStagesOfAKind, StageKind(target / kStagesOfAKind)) > 0;
}

// How often a deed was done today before the tasks opened. It is kept for the day like the deed's
// own count, so the two can be subtracted.
int& doneTooEarly(Visit& visit, Deed deed) {
  return visit.today("task.early." + std::string(deed.name));
}

// The daily tasks begin at nothing when they open: what a newcomer has done by then, claimed at one
// go, would lift him by five levels, past all that opens there.
void beginDailies(Visit& visit, const LevelGained& gained) {
  const int opening = getModuleOpenLevel(visit.tables().getUINumCSVFile(), MODULE_RW_MR);
  // Acts just when the opening level is crossed. If that is 10, a rise from 8 to 12 counts, but
  // one from 10 to 11 doesn't, or the progress made since would be wiped.
  if (gained.from >= opening || gained.to < opening) return;
  for (const Daily& daily : kDailies) doneTooEarly(visit, daily.deed) = visit.today(daily.deed);
}

void listDailies(Visit& visit, Units& list) {
  for (const auto& [id, deed, times] : kDailies) {
    const Row row = visit.tables().getDailyTaskCSVFile().getRowDataByKey(id);
    const int target = row.whole(T_MR_TiaoZhuanId);
    // The target is usually a module, but for elite stages it is a stage, so their module has to
    // be named here.
    const int module = target / kStagesOfAKind == plot_elite ? int{MODULE_QXZL_JY} : target;
    const bool offered = isOpen(visit, MODULE_RW_MR) && isOpen(visit, module);
    // Unlike the story's list, this one keeps claimed tasks. If nothing is open, the last one is
    // listed nevertheless, and marked as claimed below so that it can't be taken.
    if (!offered && !(list.empty() && id == std::rbegin(kDailies)->id)) continue;
    Items rewards = row.items(kFirstItem, kItems);
    for (ItemCount& item : rewards) {
      // Favour changes the team's experience and no other reward. As claim() pays from these
      // lists, he gets what he was shown.
      if (item.id == kTeamExperience) item.count = favoured(visit, Favour::dailyTasks, item.count);
    }
    // Three times today, two of them before the opening, count as 1.
    const int done = visit.today(deed) - doneTooEarly(visit, deed);
    add(visit, list, id, done, times, !offered || mark(visit, kClaimDaily, id) != 0, rewards);
  }
}

void listActivities(Visit& visit, Units& list) {
  // One day left is enough for the target of 1; the full number of days is shown separately.
  const int days = monthCardDays(visit);
  MsgTaskUnit& card = add(visit, list, kMonthCardTask, days, 1,
                          mark(visit, kClaimActivity, kMonthCardTask), {{kGold, kMonthCardGold}});
  card.set_factor(kDaysFactor);
  card.set_show_data(days);

  // Without a VIP level, the tokens of level 1 are shown as what he could have. The progress is
  // still his true level 0, so the task stays open.
  const int vip = visit.role().vip_level(), named = std::max(vip, 1);
  const int tokens = visit.tables().getVipCSVFile().getRowDataByKey(named).whole(VIP_SWAP_TICKET) +
                     castleRight(visit, CastleRight::sweepTokens);
  MsgTaskUnit& gift = add(visit, list, kTokenTask, vip, 1, mark(visit, kClaimActivity, kTokenTask),
                          {{kSweepToken, tokens}});
  gift.set_factor(kVipFactor);
  gift.set_show_data(tokens);
  gift.set_show_data2(named);
}

// The only place where a fate task names its aim is its text.
int aimOf(const Row& task) {
  // Takes the first run of digits and ignores what follows: "120 of 300" gives 120. A text without
  // digits gives 1.
  const std::string words = task.text(T_LL_XinXi);
  const size_t digit = words.find_first_of("0123456789");
  return digit == words.npos ? 1 : std::stoi(words.substr(digit));
}

// Pairs each list with the option that claims from it. allTasks unpacks them by position, so the
// order must stay.
std::array<std::pair<int, Units*>, 4> listsOf(MsgAnsTask& answer) {
  return {{{kClaimStory, answer.mutable_trunk_task()->mutable_trunk_list()},
           {kClaimDaily, answer.mutable_daily_task()->mutable_daily_list()},
           {kClaimActivity, answer.mutable_act_task()->mutable_act_list()},
           {kClaimFate, answer.mutable_lilian_task()->mutable_lilian_list()}}};
}

// Builds all lists anew from stages, deeds and marks; both the answer and the claims rest on it.
MsgAnsTask allTasks(Visit& visit) {
  MsgAnsTask all;
  const auto [story, daily, activity, fate] = listsOf(all);
  listInTurn(visit, *story.second, visit.tables().getTrunkTaskCSVFile(), kClaimStory,
             [&](const Row& row) { return std::pair(int{isCleared(visit, row)}, 1); });
  listDailies(visit, *daily.second);
  listActivities(visit, *activity.second);
  listInTurn(visit, *fate.second, visit.tables().getLiLianTaskCSVFile(), kClaimFate,
             [&](const Row& row) { return std::pair(visit.amount(kLilian), aimOf(row)); });

  // A tip shows when a listed task is done but not yet claimed.
  const auto waits = [](Units* list) {
    return findIn(*list, &MsgTaskUnit::status, kDone) != nullptr;
  };
  MsgBriefInfo& brief = *all.mutable_brief_info();
  brief.set_trunk_tips(waits(story.second));
  brief.set_daily_tips(waits(daily.second));
  brief.set_act_tips(waits(activity.second));
  brief.set_lilian_tips(waits(fate.second));
  return all;
}

// Claims from freshly built lists, so a task that isn't listed or done pays nothing. Their states
// are fixed before the first mark: claiming all doesn't reach tasks that move up because of it.
void claim(Visit& visit, const MsgReqTask& request, ItemUnits* given) {
  Items rewards;
  MsgAnsTask all = allTasks(visit);
  for (const auto& [kind, list] : listsOf(all)) {
    for (const MsgTaskUnit& task : *list) {
      const bool meant =
          request.opt() == kClaimAll || (request.opt() == kind && request.task_id() == task.id());
      if (!meant || task.status() != kDone) continue;
      mark(visit, kind, task.id()) = 1;
      for (const MsgItemUnit& item : task.item_list()) {
        // Adds up equal items, so two tasks with 50 gold each give one entry of 100.
        ItemCount* sum = findIn(rewards, &ItemCount::id, item.item_id());
        (sum ? *sum : rewards.emplace_back(ItemCount{item.item_id(), 0})).count += item.item_num();
      }
    }
  }
  // One refusal covers a wrong id, an unfinished task, one already claimed, and a claim of all
  // with nothing ready.
  need(!rewards.empty(), kNotDone);
  visit.award(rewards, given);
}

void tasks(Visit& visit, const MsgReqTask& request, MsgAnsTask& answer) {
  if (request.opt() != kList && request.opt() != kBrief) {
    claim(visit, request, answer.mutable_item_list());
  }
  // Built after the claim, so the next tasks are already in it. Merged rather than assigned,
  // because the answer already holds the items given.
  answer.MergeFrom(allTasks(visit));
}

// Two story tasks, a daily one and his sweep tokens wait for him.
void playAsVeteran(Visit& visit) {
  std::vector<Row> cleared = rowsOf(visit.tables().getTrunkTaskCSVFile());
  std::erase_if(cleared, [&](const Row& row) { return !isCleared(visit, row); });
  // Adding 2 on the left avoids an unsigned wrap when fewer than two are cleared. With five
  // cleared, the first three are marked and two wait.
  for (size_t i = 0; i + 2 < cleared.size(); ++i) mark(visit, kClaimStory, cleared[i].whole(0)) = 1;
  if (visit.today(deed::treasureGrown) == 0) visit.did(deed::treasureGrown);
}

}  // namespace

void addTasks(Rules& rules) {
  rules.answer(msgType_Task, tasks);
  // This hangs on LevelGained, so a new way of raising the level has to raise that event too, or
  // early deeds would count.
  rules.on<LevelGained>(beginDailies);
  rules.on<VeteranPlayed>(playAsVeteran);
}

}  // namespace plorx::devserver
