#pragma once

namespace plorx {

class QKMessage;

// Custom event: an open list of tasks asks the server anew.
inline constexpr const char* kRefreshTasksEvent = "EXTERNAL_REFRESH_TASK_DATA";

// After something that tasks count: their red point and their list look again.
void tellTasks();

void addTaskRoutes(QKMessage& connection);

}  // namespace plorx
