/*
 * Holds the player's tasks and claims their rewards. Answers are merged into one message, and
 * tab() maps a kind of task to its list, its table of words, its claim operation and its reward
 * flag, so that the other methods need no cases of their own. Claims go out only for a task or a
 * reward that the held message knows. Points of fate tasks are the exception to waiting for the
 * server: they are added to the role before the request is sent.
 */
#include "features/tasks/TaskData.h"

#include <algorithm>

#include "msgtask.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/RoleRequest.h"
#include "runtime/Bounded.h"
#include "runtime/ScriptMgr.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

constexpr int kFatePoints = 24;  // the item that stands for the role's points of fate tasks

// The points count from the moment that they are claimed; a refusal takes them back.
void advanceFatePoints(const MsgTaskUnit& task, int opt) {
  // A reference, so the loop below changes the role's points at once.
  int& points = GameRole::getRole().lilian;
  const int before = points;
  for (const MsgItemUnit& item : task.item_list()) {
    if (item.item_id() == kFatePoints) points = boundedSum(points, item.item_num());
  }
  // With 100 points and a reward of 20 the role has 120 right away. A refusal puts back 100, but
  // only if the role still has 120, so that a change made in between is not overwritten.
  const auto answered = [before, after = points] {
    int& now = GameRole::getRole().lilian;
    if (QKMessage::sharedMessage().getErrorCode() != 0 && now == after) now = before;
  };
  CMessageHandlerManager::getInstance().addAnHandler(QKMessage::sharedMessage(), answered,
                                                     {{msgType_Task, opt}});
}

}  // namespace

TaskData::TaskData() : m_msg(std::make_unique<MsgAnsTask>()) {}
TaskData::~TaskData() = default;

TaskData& TaskData::getInstance() { return ScriptMgr::current().get<TaskData>(); }

void TaskData::sendReq(Opt opt, const Reply& reply) {
  request(msgType_Task, roleRequest<MsgReqTask>(opt), reply);
}

bool TaskData::claim(Kind kind, int task, const Reply& reply) {
  const Tab list = tab(kind);
  const auto found = std::ranges::find(list.tasks, task, &MsgTaskUnit::id);
  if (found == list.tasks.end()) return false;
  if (kind == Kind::Fate) {
    // Comes before the request, so that the handler that can take the points back is in place when
    // the answer arrives.
    advanceFatePoints(*found, list.claim);
  }
  MsgReqTask message = roleRequest<MsgReqTask>(list.claim);
  message.set_task_id(task);
  request(msgType_Task, message, reply);
  return true;
}

bool TaskData::claimAll(const Reply& reply) {
  if (!hasReward()) return false;
  sendReq(CLAIM_ALL, reply);
  return true;
}

// The item list is taken from each answer, even when it is empty, so that the rewards of an
// earlier claim do not linger.
void TaskData::setAnsMsg(const MsgAnsTask& answer) {
  // An empty list keeps the tasks that were there.
  takeAllBut(*m_msg, answer,
             {MergeRule::always(MsgAnsTask::kItemListFieldNumber),
              MergeRule::inside(MsgAnsTask::kTrunkTaskFieldNumber),
              MergeRule::inside(MsgAnsTask::kDailyTaskFieldNumber),
              MergeRule::inside(MsgAnsTask::kActTaskFieldNumber),
              MergeRule::inside(MsgAnsTask::kLilianTaskFieldNumber)});
}

// The result refers to a list inside m_msg and copies nothing. It is meant for use at once, not
// for keeping across answers.
TaskData::Tab TaskData::tab(Kind kind) const {
  const MsgBriefInfo& brief = m_msg->brief_info();
  switch (kind) {
    case Kind::Story:
      return {CLAIM_STORY, &GameTables::getTrunkTaskCSVFile, m_msg->trunk_task().trunk_list(),
              brief.trunk_tips() != 0};
    case Kind::Daily:
      return {CLAIM_DAILY, &GameTables::getDailyTaskCSVFile, m_msg->daily_task().daily_list(),
              brief.daily_tips() != 0};
    case Kind::Activity:
      return {CLAIM_ACTIVITY, &GameTables::getActiveTaskCSVFile, m_msg->act_task().act_list(),
              brief.act_tips() != 0};
    case Kind::Fate:
      // Fate goes on to the return below the switch, which also gives the function a result on
      // every path.
      break;
  }
  return {CLAIM_FATE, &GameTables::getLiLianTaskCSVFile, m_msg->lilian_task().lilian_list(),
          brief.lilian_tips() != 0};
}

std::vector<TaskData::Shown> TaskData::getShownTasks(Kind kind) const {
  const Tab list = tab(kind);
  GameData& data = GameData::getInstance();
  const GameRole& role = GameRole::getRole();
  std::vector<Shown> shown;
  // One pass for each status keeps the server's order within a group: tasks A, B, C and D with
  // statuses 0, 1, 2 and 1 come out as B, D, A, C. A task with any other status is left out.
  for (const int status : {1, 0, 2}) {
    for (const MsgTaskUnit& task : list.tasks) {
      if (task.status() != status) continue;
      const TaskRecord record{task.id(),     status,           task.task_data(), task.target_data(),
                              task.factor(), task.show_data(), task.show_data2()};
      // The pointer leads into the held message, so the result should be used up before another
      // answer is merged.
      shown.push_back({&task, getTaskEntry((data.*list.words)(), data.getPeiZhiTaskCSVFile(),
                                           record, {role.vip, role.m_month_card_left_day})});
    }
  }
  return shown;
}

bool TaskData::hasReward() const {
  return hasReward(Kind::Story) || hasReward(Kind::Daily) || hasReward(Kind::Activity) ||
         hasReward(Kind::Fate);
}

}  // namespace plorx
