#pragma once

#include <string>

#include "runtime/Enums.h"
#include "ui/TableView.h"
#include "widgets/Rewards.h"

namespace plorx {

struct TaskRow {
  int id = 0;
  std::string icon, name, content, taskProgress;
  Awards rewards;
  TaskState state = TaskState::None;
  int target = 0;  // where Start leads
};

// A task in a TableView, on the sample "Pnl_Root" of 1task/xinxitiao. Its button, "go" or "claim"
// by the state, is told as touchItemCallback_.
class TaskItem : public TableItem<TaskRow> {
 public:
  explicit TaskItem(Ref<Node> root);
  void setData(const TaskRow& task) override;

  View getBtn() const { return ui["Button_LingQu"]; }
  // A claimed task dwindles away, until the row is filled again.
  void shrink(double seconds) const;
};

}  // namespace plorx
