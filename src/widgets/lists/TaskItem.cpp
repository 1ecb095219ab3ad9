/*
 * Fills a table row with a task and sets its button by the task's state: claim for Get, go for
 * Start, hidden for the others.
 */
#include "widgets/lists/TaskItem.h"

#include "engine/scene/Action.h"
#include "player/RewardOrder.h"
#include "runtime/Texts.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {

TaskItem::TaskItem(Ref<Node> root) : TableItem(std::move(root)) {
  getBtn().bindBTN("TaskItem", [this] { touched(); });
}

void TaskItem::setData(const TaskRow& task) {
  setSubject(task.id);
  const View sheet = ui["Pnl_Sheet"];
  // The row may have been shrunk for an earlier task; a running action or a scale of 0.01 would
  // otherwise carry over.
  sheet->stopAllActions();
  sheet->setScale(1);
  ui["Image_Icon"].setPicture(task.icon);
  ui["Text_Name"].setText(task.name);
  ui["Text_Content"].setText(task.content);
  ui["Text_Num"].setText(task.taskProgress);
  RewardSlots{"Pnl_Reward_", 0.86f}.show(ui, task.rewards);

  const bool claimable = task.state == TaskState::Get;
  // Each state but Get is passed as claimed here, Start too, so the mark's visibility has to be
  // set again afterwards, by Finish alone.
  showClaimState(getBtn(), ui["Img_YiLing"], claimable ? REWARD_CLAIMABLE : REWARD_CLAIMED);
  ui["Img_YiLing"].setVisible(task.state == TaskState::Finish);
  getBtn()
      .setVisible(claimable || task.state == TaskState::Start)
      .setEnabled(true)
      .setSkin(claimable ? "claim" : "errand")
      .setText(txt(claimable ? "txt_task_lingqu" : "txt_task_qianwang"));
}

void TaskItem::shrink(double seconds) const {
  ui["Pnl_Sheet"]->runAction(action::scaleTo(seconds, 0.01f));
}

}  // namespace plorx
