#include "features/tasks/Tasks.h"

#include "features/tasks/TaskData.h"
#include "msgtask.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "ui/BarSystem.h"
#include "ui/Window.h"

namespace plorx {

void addTaskRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsTask>(
      msgType_Task, [](MsgAnsTask& answer) { TaskData::getInstance().setAnsMsg(answer); });
}

void tellTasks() {
  dispatchEvent(kAskTaskPointEvent);
  dispatchEvent(kRefreshTasksEvent);
}

}  // namespace plorx
