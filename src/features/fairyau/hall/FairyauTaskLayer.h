#pragma once

#include "widgets/lists/TaskItem.h"
#include "widgets/Screen.h"

namespace plorx {

// The tasks of the whole guild and the player's own. Kinds are FairyauTaskData's.
class FairyauTaskLayer : public Screen {
 public:
  FairyauTaskLayer();

 private:
  void chooseTab(int kind);
  void refreshList(int kind);
  void claim(const TaskRow& task);
  void checkRedHot();

  Ref<TableView<TaskItem>> m_list;
  int m_tab = 0;
  int m_listed = 0;  // the kind of the rows, which follows the tab's with the answer
};

}  // namespace plorx
