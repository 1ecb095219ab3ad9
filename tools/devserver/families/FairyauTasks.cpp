// The guild's tasks of a day. The player's deeds move both kinds; the other members do a fixed
// share of the common ones.
#include <optional>

#include "devserver/families/Fairyau.h"
#include "devserver/Family.h"
#include "tables/ModuleId.h"
#include "tables/ModuleTable.h"

namespace plorx::devserver {
namespace {

// Tells the guild's daily tasks and pays for those that are done. Progress is not stored but
// worked out at each request, from the day's deeds and, for the common tasks, the size of the
// guild; only claims and head starts have counters of their own. statusOf joins the two and serves
// the list, the claims and the red points alike.
enum Opt { kTeamList = 1, kClaimTeam, kOwnList, kClaimOwn };
enum Kind { kTeam = 1, kOwn };  // also their red points
enum Status { kRunning, kDone, kClaimed };
constexpr int kTasks = 10, kNotClaimable = 504;
constexpr int kUsualMembers = 23;

struct TeamTask {
  int needed;
  int byOthers;  // of a guild of the usual size
  std::optional<Deed> deed = {};
};
constexpr int kBossTask = 1, kOnlineTask = 2, kRankTask = 10, kSunday = 0;
// Found by id minus one. The entries without a deed get their progress by id in teamTask, so
// moving one means changing its constant as well.
constexpr TeamTask kTeamTasks[kTasks] = {{1, 0},
                                         {10, 0},
                                         {100, 96, deed::arenaFought},
                                         {1000, 700, kGoldFedToBeast},
                                         {10000, 9800, deed::staminaSpent},
                                         {1000, 600, deed::toppedUp},
                                         {5000, 5000, deed::goldSpent},
                                         {100, 85, deed::drawn},
                                         {30, 27, kDungeonFought},
                                         {1, 0}};
// The order must match the ids of the personal task table, which supplies the needed number and
// the rewards.
constexpr Deed kOwnDeeds[kTasks] = {
    deed::boardExplored,   deed::arenaWon,         deed::guildSoulBought, deed::energyBought,
    deed::movePowerBought, deed::chatted,          deed::mountainHealed,  deed::stageSwept,
    deed::skillRaised,     deed::pieceStrengthened};

// Nobody is sent to the mountain before he can enter it. All else is open to every member.
bool isOffered(Visit& visit, Kind kind, int id) {
  // The kind is tested first because the deeds here belong to the player's own tasks; a common
  // task with the same id is not concerned.
  if (kind != kOwn || kOwnDeeds[id - 1] != deed::mountainHealed) return true;
  return visit.role().team_level() >=
         getModuleOpenLevel(visit.tables().getUINumCSVFile(), MODULE_PMXS);
}

int& claimed(Visit& visit, Kind kind, int id) {
  // The third common task is 103 and the third of the player's own 203, so the kinds do not share
  // a claim.
  return visit.today("fairyau.task." + std::to_string(kind * 100 + id));
}
// Progress that ownTask adds to the day's deeds; beginVeteransDay is what sets it.
int& headStart(Visit& visit, int id) { return visit.today("fairyau.start." + std::to_string(id)); }

struct Task {
  int done, needed;
  Items rewards;
};

Task teamTask(Visit& visit, int id) {
  const TeamTask& task = kTeamTasks[id - 1];
  const int others = ownGuild(visit).fairyau_unit().now_num() - 1;
  // With 12 members, the 11 others do 96 * 11 / 23 = 45 of the third task; with 24 members they do
  // the full 96.
  int done = task.byOthers * others / kUsualMembers;
  if (task.deed) done += visit.today(*task.deed);
  // The player cannot meet the world boss: one of the others fells it, once a week.
  if (id == kBossTask) done = others > 0 && weekdayOf(visit.now) == kSunday;
  // Replaces the share worked out above, as the task asks how many are online and not what was
  // done.
  if (id == kOnlineTask) done = membersOnline(visit);
  if (id == kRankTask) done = 1;  // there are fewer guilds than places
  return {done, task.needed, {{kContribution, 100}, {kGuildFunds, 500}}};
}

Task ownTask(Visit& visit, int id) {
  // Columns of the personal table: the needed number, followed directly by the rewards.
  enum { kNeeded = 3, kFirstReward, kRewards = 5 };
  const Row row = visit.tables().getFairyauTaskPersonalCSVFile().getRowDataByKey(id);
  return {headStart(visit, id) + visit.today(kOwnDeeds[id - 1]), row.whole(kNeeded),
          row.items(kFirstReward, kRewards)};
}

Task taskOf(Visit& visit, Kind kind, int id) {
  return kind == kTeam ? teamTask(visit, id) : ownTask(visit, id);
}

Status statusOf(Visit& visit, Kind kind, int id) {
  // Asked first, because the progress of a claimed task is still complete and would make it
  // claimable again.
  if (claimed(visit, kind, id)) return kClaimed;
  const Task task = taskOf(visit, kind, id);
  return task.done >= task.needed ? kDone : kRunning;
}

void serve(Visit& visit, const MsgReqFairyauTask& request, MsgAnsFairyauTask& answer) {
  need(hasGuild(visit), kNoGuild);
  const Kind kind = request.opt() <= kClaimTeam ? kTeam : kOwn;
  if (request.opt() == kClaimTeam || request.opt() == kClaimOwn) {
    const int id = request.task_id();
    // Has to come before statusOf, since the id leads straight into the tables of tasks.
    need(id >= 1 && id <= kTasks, errorcodes::ERROR_PARAM_VALUE_INVALID);
    need(statusOf(visit, kind, id) == kDone, kNotClaimable);
    // Marked before the list below is made, so the answer shows the task as claimed and a second
    // request fails.
    claimed(visit, kind, id) = 1;
    visit.give(taskOf(visit, kind, id).rewards);
  }
  for (int id = 1; id <= kTasks; ++id) {
    if (!isOffered(visit, kind, id)) continue;
    const Task task = taskOf(visit, kind, id);
    MsgFairyauTaskData& told = *answer.add_task_list();
    told.set_id(id);
    told.set_status(statusOf(visit, kind, id));
    // Capped for display: 120 of 100 is told as 100, while the status goes by the real number.
    told.set_current_process(std::min(task.done, task.needed));
    told.set_total_process(task.needed);
    visit.show(task.rewards, told.mutable_item_list()->mutable_item_info());
  }
}

void addRedPoints(Visit& visit, const GuildRedPoints& points) {
  for (const Kind kind : {kTeam, kOwn}) {
    for (int id = 1; id <= kTasks; ++id) {
      // The two kinds have separate red points, and one finished task is enough to light its own.
      if (statusOf(visit, kind, id) == kDone) points.kinds.insert(kind);
    }
  }
}

// Of each kind one is claimed and one waits.
void beginVeteransDay(Visit& visit) {
  enum { kSpending = 7, kChatting = 6, kSweeping = 8, kForging = 10 };
  // In a guild of 24 the others finish this task alone, so a claim on it fits the progress shown.
  claimed(visit, kTeam, kSpending) = 1;
  // These ids are places in kOwnDeeds counted from 1: chatting is the sixth, sweeping the eighth
  // and strengthening the tenth.
  headStart(visit, kChatting) = 1;
  headStart(visit, kSweeping) = 4;
  headStart(visit, kForging) = claimed(visit, kOwn, kForging) = 1;
}

}  // namespace

void addFairyauTasks(Rules& rules) {
  rules.answer(msgType_FairyauTask, {kTeamList, kClaimTeam, kOwnList, kClaimOwn}, serve);
  rules.on<GuildRedPoints>(addRedPoints);
  rules.on<VeteranPlayed>(beginVeteransDay);
}

}  // namespace plorx::devserver
