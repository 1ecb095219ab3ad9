/*
 * Shows the player's tasks by kind and acts on the button of a row. Loading asks TaskData for the
 * lists; refreshList then turns the held tasks of the current kind into rows, without a request. A
 * row with a waiting reward is claimed, any other leads to the place where the task is done. After
 * a claim the awards, a new level and the redrawn list follow one another through callbacks. Two
 * lessons use this screen, and they need the list to be loaded before they can point at anything.
 */
#include "features/tasks/TaskLayer.h"

#include <algorithm>

#include "engine/scene/Action.h"
#include "features/income/ConvertData.h"
#include "features/tasks/Tasks.h"
#include "msgtask.pb.h"
#include "net/Poll.h"
#include "player/GameRole.h"
#include "player/LevelDataManager.h"
#include "player/Modules.h"
#include "tables/ModuleId.h"
#include "ui/BarTrip.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"
#include "widgets/guide/Guidance.h"
#include "widgets/Outdated.h"
#include "widgets/popups/TeamLayer.h"

namespace plorx {
namespace {

using Kind = TaskData::Kind;

constexpr double kShrinking = 0.1;
constexpr int kFullStamina = 999, kStagesOfAKind = 10000;

// In the order of the kinds. The last tab is hidden.
const std::vector<std::string> kTabs = {"Button_JuQing", "Button_RenWu", "Button_HuoDong",
                                        "Button_XianYuan"};
// Indexed by the kind, which is the tab number less one.
constexpr int kTabModules[] = {MODULE_RW_JQ, MODULE_RW_MR, MODULE_RW_HD, MODULE_RW_XY};

// Tabs count from 1 and kinds from 0, so Daily, kind 1, is tab 2.
int tabOf(Kind kind) { return static_cast<int>(kind) + 1; }

TaskRow rowOf(const TaskData::Shown& shown) {
  const TaskEntry& entry = shown.entry;
  const TaskState open = entry.goTo > 0 ? TaskState::Start : TaskState::None;
  // Indexed by the status: 0 still runs, 1 has a reward waiting, 2 is collected. The index is not
  // checked here; getShownTasks lets only these three through. A running task can be started from
  // its row only if it has a place to go to.
  const TaskState states[] = {open, TaskState::Get, TaskState::Finish};
  return {.id = shown.task->id(),
          .icon = entry.icon,
          .name = entry.name,
          .content = entry.info,
          .taskProgress = entry.progress,
          .rewards = awardsOf(shown.task->item_list()),
          .state = states[shown.task->status()],
          .target = entry.goTo};
}

Awards lastAwards() { return awardsOf(TaskData::getInstance().getAnsMsg().item_list()); }

// Purchases are tasks, too. He goes on claiming meanwhile.
void askIncome() {
  poll([] { ConvertData::getInstance().reqIncome(ConvertData::GET_INFO); });
}

// That stage, or the furthest open one of its kind; 0 when there is none.
int stageToOpen(int target) {
  LevelDataManager& levels = LevelDataManager::getInstance();
  // A target holds the kind and the stage in one number: 20015 is stage 15 of kind 2. If that
  // stage is locked and 12 is the furthest open one, the result is 20012.
  const int kind = target / kStagesOfAKind;
  const LevelData* stage = levels.getLevelDataByID(target % kStagesOfAKind, kind);
  if (!stage) return 0;
  if (stage->status != LevelData::STATUS_LOCKED) return target;
  // This changes the level manager's state, not just a local choice: it stays on this kind
  // afterwards.
  levels.setPlotType(kind);
  const int highest = levels.getMaxOpenedLevel(kind);
  return highest == 0 ? 0 : kind * kStagesOfAKind + highest;
}

}  // namespace

TaskLayer::TaskLayer(Kind kind, int task)
    : Screen("1task/task"),
      m_kind(kind),
      m_list(TableView<TaskItem>::create(ui["ScrollView_RenWu"], ui["Pnl_Root"])) {
  bindBack("Button_Close", "关闭按钮", [this] { closeBarSystem(*this); });
  ui["Button_LingQu_all"].bindBTN("一键领取", [this] { getAllTask(); });
  ui.bindTabs(kTabs, tabOf(kind), "任务选件", [this](int tab) { return typeSelectCB(tab); });
  m_list->setAlignInverval({0, 4});
  m_list->touchItemCallback_ = [this](TaskItem& row, int) {
    // The same button claims a waiting reward or goes to the task, depending on the row's state at
    // the time of the touch.
    row.entry().state == TaskState::Get ? getTaskCB(row) : gotoCB(row.entry());
  };
  on(kRefreshTasksEvent, [this] {
    // Unlike loaded(), this redraws the list without calling the guide again.
    const auto show = [this] {
      askIncome();
      refreshList();
    };
    TaskData::getInstance().sendReq(TaskData::LOAD, onAnswer(show, {}));
  });
  m_guide = &followGuide(ui, [this](int guide) { return lead(guide); }, ui["Button_Close"]);
  // Comes after m_guide is set, because loaded() calls the guide when the answer is there.
  load(task);
}

// --- the list ---

void TaskLayer::load(int task) {
  TaskData::getInstance().sendReq(TaskData::LOAD, toShow([this, task] {
                                    loaded();
                                    // Has to follow loaded(), which fills the rows that are
                                    // searched here. A task that is not among them leaves the list
                                    // where it is.
                                    scrollTo(task);
                                  }));
}

void TaskLayer::loaded() {
  m_loaded = true;
  askIncome();
  refreshList();
  m_guide->again();
}

void TaskLayer::refreshList() {
  refreshPoint();
  // Tells listeners elsewhere that the reward marks may have changed.
  dispatchEvent(kTaskPointEvent);
  std::vector<TaskRow> rows;
  for (const auto& shown : TaskData::getInstance().getShownTasks(m_kind)) {
    rows.push_back(rowOf(shown));
  }
  ui["Text_Num_lilian"].setText(GameRole::getRole().lilian);
  m_list->showItems(std::move(rows));
}

void TaskLayer::refreshPoint() const {
  ui["Button_RenWu"]["image_lock"].setVisible(!isModuleOpen(MODULE_RW_MR));
  // Fate is left out, as its tab is hidden.
  for (const Kind kind : {Kind::Story, Kind::Daily, Kind::Activity}) {
    ui[kTabs[static_cast<size_t>(kind)]]["tiShi_img"].setVisible(
        TaskData::getInstance().hasReward(kind));
  }
}

void TaskLayer::scrollTo(int task) const {
  const auto found = std::ranges::find(m_list->entries(), task, &TaskRow::id);
  if (found == m_list->entries().end()) return;
  // The rows stand in the order of the entries, so the distance from the beginning is the row's
  // number.
  m_list->scrollToRow(static_cast<int>(found - m_list->entries().begin()));
}

bool TaskLayer::typeSelectCB(int tab) {
  // Checked before anything changes, so a locked tab leaves the kind and the list as they were.
  if (refuseLocked(kTabModules[tab - 1])) return false;
  m_kind = static_cast<Kind>(tab - 1);
  refreshList();
  m_list->jumpToTop();
  // Opening the daily tab is itself what two lessons ask for: one is finished if it was not yet,
  // the other is reported only while it is the current one.
  if (m_kind == Kind::Daily) {
    GuideManager& guides = GuideManager::getInstance();
    guides.sendFinishIfNot(tipGuideId_dalyTask);
    if (guides.getCurrentGuideId() == ForceType_dayTask) reportGuide(ForceType_dayTask);
  }
  return true;
}

// --- what a row's button does ---

void TaskLayer::gotoCB(const TaskRow& row) {
  int target = row.target;
  if (target == MODULE_GMTL) {
    if (GameRole::getRole().tili == kFullStamina) {
      tell("txt_tili_man");
      return;
    }
    return void(openModule(MODULE_GMTL, {.varg1 = true}));
  }
  // Both ends are excluded: a target strictly between them is a stage and may be replaced by the
  // furthest open one. MODULE_QXZL_PT itself names no stage and goes on unchanged.
  if (target > MODULE_QXZL_PT && target < MODULE_QXZL_SD) {
    if (GuideManager::getInstance().getCurrentGuideId() == ForceType_TaskJumpToInstanc) {
      reportGuide(ForceType_TaskJumpToInstanc);
    }
    target = stageToOpen(target);
  }
  // Zero means that there is nowhere to go, either from the row itself or because stageToOpen
  // found no stage.
  if (target == 0) {
    tell("txt_wei_jiesuo_tip");
  } else {
    // The day's tasks are done one after the other.
    if (m_kind == Kind::Daily) {
      BarTrip::getInstance().begin(BarSystem::TASK, MODULE_RW_MR, row.id);
    }
    ModuleRequest request;
    // Here the lower end belongs to the range, unlike above, so MODULE_QXZL_PT is opened with the
    // same argument as a stage.
    if (target >= MODULE_QXZL_PT && target < MODULE_QXZL_SD) request.varg1 = std::string("detail");
    openModule(target, std::move(request));
  }
}

void TaskLayer::getTaskCB(TaskItem& row) {
  // Kept by value, since the row can show another task by the time the answer comes.
  const int task = row.entry().id;
  const auto claimed = [this, &row, task] {
    // The list may have been filled anew meanwhile.
    if (row.entry().id == task) row.shrink(kShrinking);
    // Holds back the news of a new level until celebrate() releases it, so that the awards are
    // seen first.
    delayLevelUp(this);
    // The awards are read now and travel with the callback; another answer during the delay would
    // replace the item list.
    ui.after(fill("reward %d", task), kShrinking, [this, awards = lastAwards()] {
      refreshPoint();
      // First the awards, then a new level, then the list. loaded() redraws from the held tasks
      // without requesting them again, and lets the guide go on.
      showAward(awards, {this, [this] { celebrate([this] { loaded(); }); }});
    });
  };
  // When the refusal means that the list is outdated, the tasks are loaded again.
  TaskData::getInstance().claim(m_kind, task, onAnswer(claimed, outdated([this] { load(); })));
}

void TaskLayer::getAllTask() {
  const auto claimed = [this] {
    refreshPoint();
    // No single row shrinks here, so the awards come without a delay, and the list is redrawn
    // without calling the guide.
    showAward(lastAwards(), {this, [this] { celebrate([this] { refreshList(); }); }});
  };
  // False means that nothing was sent, so neither callback will run and the player is told here.
  if (!TaskData::getInstance().claimAll(onAnswer(claimed, outdated([this] { load(); })))) {
    tell("txt_not_reward_linqu");
  }
}

// Here, since the city says nothing of a new level once it has brought the next lesson.
void TaskLayer::celebrate(std::function<void()> then) {
  // The delay that getTaskCB set has to end before the level is shown.
  delayLevelUp(nullptr);
  showLevelUp({this, std::move(then)});
}

// --- the tutorial ---

bool TaskLayer::lead(int guide) {
  // False leaves any other lesson to the common handling, as this screen has no step for it.
  if (guide != tipGuideId_dalyTask && guide != ForceType_TaskJumpToInstanc) return false;
  // Without a list there is nothing to point at. loaded() sets the flag and calls the guide again,
  // which leads back here.
  if (!m_loaded) {
    load();
  } else {
    guide == tipGuideId_dalyTask ? leadToDailyTab() : leadToTopTask();
  }
  return true;
}

void TaskLayer::leadToTopTask() {
  m_list->jumpToTop();
  const TaskItem* top = m_list->itemOf(0);
  // With no row, or no button to press, the lesson could not go on, so it is reported as done.
  if (!top || !top->getBtn()->visible()) return reportGuide(ForceType_TaskJumpToInstanc);
  pointAt(top->getBtn());
}

void TaskLayer::leadToDailyTab() {
  pointAt(ui["Button_RenWu"], {this, [this] {
                                 // The tab is marked only if typeSelectCB accepts it. The lesson
                                 // is reported in both cases, so that a locked tab does not hold
                                 // the player in it.
                                 if (typeSelectCB(tabOf(Kind::Daily))) {
                                   ui.selectTab(kTabs, tabOf(Kind::Daily));
                                 }
                                 reportGuide(tipGuideId_dalyTask);
                               }});
}

}  // namespace plorx
