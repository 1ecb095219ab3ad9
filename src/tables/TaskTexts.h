#pragma once

#include <string>

namespace plorx {

class QKCSVFile;

// What the server says about one task.
struct TaskRecord {
  int id = 0;
  int status = 0;  // 0 taken, 1 finished, 2 collected
  int progress = 0, target = 0;
  int factor = 0;  // the kind of condition
  int show = 0, show2 = 0;
};

// How a task shows in its list.
struct TaskEntry {
  std::string name, icon, info, progress;
  int goTo = 0;  // the module or stage of the go button; 0 for none
};

struct TaskOwner {
  int vip = 0;
  int monthCardDays = 0;
};

// `list` is the table of the task's tab, `words` the progress texts. All four lists have the same
// columns.
TaskEntry getTaskEntry(const QKCSVFile& list, const QKCSVFile& words, const TaskRecord& task,
                       const TaskOwner& owner);

}  // namespace plorx
