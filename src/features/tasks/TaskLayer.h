#pragma once

#include "features/tasks/TaskData.h"
#include "widgets/lists/TaskItem.h"
#include "widgets/Screen.h"

namespace plorx {

// The player's tasks, a kind under each tab: he goes to where one is done, or claims its reward.
class TaskLayer : public Screen {
 public:
  explicit TaskLayer(TaskData::Kind kind);

 private:
  void onExit() override;

  void loaded();
  void refreshList();
  void refreshPoint() const;
  bool typeSelectCB(int tab);
  void gotoCB(int target);
  void getTaskCB(TaskItem& row);
  void getAllTask();

  void guideToDailyTab();
  void checkGuideJumpToInstanc() const;

  TaskData::Kind m_kind;
  Ref<TableView<TaskItem>> m_list;
};

}  // namespace plorx
