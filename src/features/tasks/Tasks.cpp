/*
 * Connects the task feature to the rest of the program: task answers from the server go into the
 * TaskData singleton, and entrances on the bar open a TaskLayer. Both registrations only store
 * callbacks, so nothing is built until a message or a request comes in.
 */
#include "features/tasks/Tasks.h"

#include "features/tasks/TaskData.h"
#include "features/tasks/TaskLayer.h"
#include "msgtask.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "tables/ModuleId.h"
#include "ui/BarTrip.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addTaskRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsTask>(
      msgType_Task, [](MsgAnsTask& answer) { TaskData::getInstance().setAnsMsg(answer); });
}

void addTasks() {
  using enum TaskData::Kind;
  // Two module ids, MODULE_RW and MODULE_RW_JQ, lead to the same Story tasks.
  constexpr std::pair<int, TaskData::Kind> kEntrances[] = {{MODULE_RW, Story},
                                                           {MODULE_RW_JQ, Story},
                                                           {MODULE_RW_MR, Daily},
                                                           {MODULE_RW_HD, Activity},
                                                           {MODULE_RW_XY, Fate}};
  for (const auto& entrance : kEntrances) {
    // The kind is copied into the callback, which outlives this loop and its array entry.
    ModulesManager::getInstance().addBarSystem(
        entrance.first, BarSystem::TASK, [kind = entrance.second](const ModuleRequest&) {
          return make<TaskLayer>(kind, BarTrip::getInstance().arrive(BarSystem::TASK));
        });
  }
}

void tellTasks() {
  dispatchEvent(kAskTaskPointEvent);
  dispatchEvent(kRefreshTasksEvent);
}

}  // namespace plorx
