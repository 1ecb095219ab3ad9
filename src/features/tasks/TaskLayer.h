#pragma once

#include "features/tasks/TaskData.h"
#include "widgets/lists/TaskItem.h"
#include "widgets/Screen.h"

namespace plorx {

class GuideFollower;

// The player's tasks, a kind under each tab: he goes to where one is done, or claims its reward.
class TaskLayer : public Screen {
 public:
  // Shows that task, if the list has it.
  TaskLayer(TaskData::Kind kind, int task);

 private:
  void load(int task = 0);
  void loaded();
  void refreshList();
  void refreshPoint() const;
  void scrollTo(int task) const;
  bool typeSelectCB(int tab);
  void gotoCB(const TaskRow& row);
  void getTaskCB(TaskItem& row);
  void getAllTask();
  void celebrate(std::function<void()> then);

  bool lead(int guide);
  void leadToTopTask();
  void leadToDailyTab();

  TaskData::Kind m_kind;
  Ref<TableView<TaskItem>> m_list;
  GuideFollower* m_guide = nullptr;
  bool m_loaded = false;
};

}  // namespace plorx
