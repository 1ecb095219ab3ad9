/*
 * Lists the guild's team and personal tasks on two tabs and lets the player claim rewards.
 * chooseTab notes the wanted kind in m_tab and asks for its tasks; refreshList draws the answer
 * and notes its kind in m_listed. The two differ while an answer is awaited, and a claim goes by
 * m_listed, the kind on screen.
 */
#include "features/fairyau/hall/FairyauTaskLayer.h"

#include "features/fairyau/FairyauData.h"
#include "features/fairyau/FairyauScene.h"
#include "features/fairyau/FairyauTaskData.h"
#include "features/fairyau/hall/FairyauMainLayer.h"
#include "msgfairyau.pb.h"
#include "tables/columns/Fairyau.h"
#include "tables/GameData.h"
#include "tables/SceneResources.h"
#include "ui/WhyNot.h"
#include "widgets/Outdated.h"

namespace plorx {
namespace {

using Tasks = FairyauTaskData;

std::vector<TaskRow> taskRows(int kind) {
  GameData& tables = GameData::getInstance();
  const bool team = kind == Tasks::TASK_TYPE_TEAM;
  const QKCSVFile& table =
      team ? tables.getFairyauTaskCSVFile() : tables.getFairyauTaskPersonalCSVFile();
  std::vector<TaskRow> rows;
  for (const MsgFairyauTaskData* task : Tasks::getInstance().inOrder()) {
    const Row row = table.getRowDataByKey(task->id());
    // A task without a row in the table has neither name nor icon to show and is left out.
    if (!row) continue;
    Awards rewards = awardsOf(task->item_list().item_info());
    // Entries with item id 0 are dropped here, and so also missing from what claim later shows as
    // the award.
    std::erase_if(rewards, [](const AwardItemStruct& item) { return item.item_id == 0; });
    rows.push_back({.id = task->id(),
                    .icon = row.text(team ? int{FTASK_ICON} : int{FTASK_ICON_EX}),
                    .name = row.text(FTASK_NAME),
                    .content = row.text(FTASK_INFO),
                    .taskProgress = fill("%d/%d", task->current_process(), task->total_process()),
                    .rewards = std::move(rewards),
                    .state = task->status() == Tasks::REWARD_WAITS ? TaskState::Get
                             : task->status() == Tasks::CLAIMED    ? TaskState::Finish
                                                                   : TaskState::None});
  }
  return rows;
}

}  // namespace

FairyauTaskLayer::FairyauTaskLayer()
    : Screen("1fairyauTerritory/renwu"),
      m_list(TableView<TaskItem>::create(ui["ScrollView_Task"], ui["Pnl_Root"])) {
  loadResourceForScene(ui_task);
  m_list->setAlignInverval({0, 5});
  m_list->touchItemCallback_ = [this](TaskItem& row, int) { claim(row.entry()); };
  ui["Button_Close"].bindBTN("关闭", [] { FairyauScene::running().remove(FairyauScene::TASKS); });
  ui.bindTabs({"Button_1", "Button_2"}, Tasks::TASK_TYPE_TEAM, "任务页签", [this](int kind) {
    m_list->showItems({});
    ui["Text_No_List"].setVisible(false);
    chooseTab(kind);
    return true;
  });
  chooseTab(Tasks::TASK_TYPE_TEAM);
  onNewDay([this] { chooseTab(m_tab); });
  checkRedHot();
}

void FairyauTaskLayer::chooseTab(int kind) {
  m_tab = kind;
  Tasks::getInstance().reqTasks(kind, toShow([this, kind] { refreshList(kind); }));
}

void FairyauTaskLayer::refreshList(int kind) {
  // An answer for a tab left meanwhile is ignored: team tasks that arrive after the personal tab
  // was chosen would otherwise fill the wrong list.
  if (kind != m_tab) return;
  m_listed = kind;
  m_list->showItems(taskRows(kind));
  ui["Text_No_List"].setVisible(m_list->entries().empty());
  checkRedHot();
}

void FairyauTaskLayer::claim(const TaskRow& task) {
  for (const MsgFairyauTaskData& known : Tasks::getInstance().getMsgTaskAns().task_list()) {
    // Only the task with this id is asked for a reason against the claim; the others pass.
    if (refuseFor(known.id() == task.id ? Tasks::whyNotClaim(known) : "")) return;
  }
  // Kind and rewards are copied, since refreshList replaces the rows that task may refer to. If
  // the player has changed tabs by then, refreshList does nothing, but the hall's money and the
  // award are still shown.
  const auto claimed = [this, kind = m_listed, rewards = task.rewards] {
    refreshList(kind);
    if (FairyauMainLayer* hall = FairyauMainLayer::shown()) hall->refreshCapital();
    showAward(rewards);
  };
  // An outdated answer loads the tab that is chosen by then, which need not be the one of the
  // claim.
  Tasks::getInstance().claim(m_listed, task.id,
                             onAnswer(claimed, outdated([this] { chooseTab(m_tab); })));
}

void FairyauTaskLayer::checkRedHot() {
  FairyauData& guilds = FairyauData::getInstance();
  guilds.reqRedPoints(*this, [this, &guilds] {
    ui["Button_1"]["Image_1"].setVisible(guilds.hasRedPoint(FairyauData::RED_TEAM_TASK));
    ui["Button_2"]["Image_2"].setVisible(guilds.hasRedPoint(FairyauData::RED_PERSONAL_TASK));
  });
}

}  // namespace plorx
