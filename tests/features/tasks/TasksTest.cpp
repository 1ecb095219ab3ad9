/*
 * Checks the task lists from the answer that fills them to the claiming of a reward. An answer
 * touches just the lists it fills, the lists are sorted for display, and a claim sends a request
 * whose operation depends on the kind of task. Points of a fate task are credited at once and
 * taken back if the server refuses.
 */
#include "features/tasks/Tasks.h"

#include "features/tasks/TaskData.h"
#include "msgtask.pb.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "support/PlayerFixture.h"
#include "tables/ModuleId.h"

namespace plorx {
namespace {

using Kind = TaskData::Kind;

class TasksTest : public PlayerTest {
 protected:
  TasksTest() { addTaskRoutes(QKMessage::sharedMessage()); }
  void tell(const std::string& text) { answer<MsgAnsTask>(msgType_Task, text); }

  TaskData& tasks = TaskData::getInstance();
};

TEST_F(TasksTest, AnAnswerReplacesOnlyTheListsThatItFills) {
  tell(
      "trunk_task { trunk_list { id: 1 } } daily_task { daily_list { id: 2 } }"
      "item_list { item_id: 17 } brief_info { daily_tips: 1 lilian_tips: 1 }");
  EXPECT_TRUE(tasks.hasReward(Kind::Daily));
  // The empty daily_task leaves the earlier list as it is, but the empty brief_info does clear the
  // hints, and the item_list is gone because this answer has none.
  tell("trunk_task { trunk_list { id: 3 } trunk_list { id: 4 } } daily_task {} brief_info {}");
  EXPECT_EQ(tasks.getTasks(Kind::Story).size(), 2);
  EXPECT_EQ(tasks.getTasks(Kind::Daily).size(), 1);
  EXPECT_TRUE(tasks.getAnsMsg().item_list().empty());
  EXPECT_FALSE(tasks.hasReward());
}

TEST_F(TasksTest, FinishedTasksStandFirst) {
  tell(
      "daily_task { daily_list { id: 5 status: 2 } daily_list { id: 6 target_data: 3 }"
      "             daily_list { id: 7 status: 1 task_data: 3 target_data: 3 }"
      "             daily_list { id: 8 target_data: 3 } }");
  std::vector<int> order;
  const std::vector<TaskData::Shown> shown = tasks.getShownTasks(Kind::Daily);
  for (const TaskData::Shown& task : shown) order.push_back(task.task->id());
  // Status 1 comes first, then the tasks still open in the order told, and status 2 last.
  EXPECT_EQ(order, (std::vector{7, 6, 8, 5}));
  EXPECT_EQ(shown[0].entry.progress, "3/3");
  EXPECT_EQ(shown[1].entry.goTo, MODULE_ZL_QH);
}

TEST_F(TasksTest, RewardsAreClaimedWhereTheyWait) {
  // Nothing waits yet, so no request may go out.
  EXPECT_FALSE(tasks.claimAll({}));
  tell(
      "trunk_task { trunk_list { id: 1 } } daily_task { daily_list { id: 2 } }"
      "act_task { act_list { id: 3 } } brief_info { lilian_tips: 1 }"
      "lilian_task { lilian_list { id: 4 item_list { item_id: 24 item_num: 30 }"
      "                                  item_list { item_id: 17 item_num: 5 } } }");
  const struct {
    Kind kind;
    int task;
    const char* request;
  } cases[] = {
      {Kind::Story, 1, "1019 gid: 0 opt: 2 task_id: 1"},
      {Kind::Daily, 2, "1019 gid: 0 opt: 3 task_id: 2"},
      {Kind::Activity, 3, "1019 gid: 0 opt: 5 task_id: 3"},
      {Kind::Fate, 4, "1019 gid: 0 opt: 6 task_id: 4"},
      {Kind::Fate, 1, ""},
  };
  for (const auto& c : cases) {
    // An empty request text stands for a claim that is turned down on the spot, here because no
    // fate task has the id 1.
    EXPECT_EQ(tasks.claim(c.kind, c.task, {}), *c.request != 0);
    EXPECT_EQ(newRequest(), c.request);
  }
  // A refusal is for the oldest question, and only that of the fate task takes its points back.
  PBMsgHead refusal;
  refusal.set_msgid(msgType_Task);
  refusal.set_msgret(7);
  // Four claims are still unanswered and are settled in the order they were sent. The fate task
  // was the last of them, so its 30 points stay through three refusals and go with the fourth.
  for (const int points : {30, 30, 30, 0}) {
    socket().receive(refusal.SerializeAsString(), "");
    EXPECT_EQ(GameRole::getRole().lilian, points);
  }
  EXPECT_TRUE(tasks.claimAll({}));
  EXPECT_EQ(newRequest(), "1019 gid: 0 opt: 8");
}

}  // namespace
}  // namespace plorx
