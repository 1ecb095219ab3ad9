#pragma once

namespace plorx {

class QKMessage;

void addTaskRoutes(QKMessage& connection);
void addTasks();

// Custom event: an open task screen asks for its list again.
inline constexpr const char* kRefreshTasksEvent = "EXTERNAL_REFRESH_TASK_DATA";
// From a screen that may stand over the tasks and has perhaps finished one, and from the bar with
// each new day: the list and the bar's red point ask the server.
void tellTasks();

}  // namespace plorx
