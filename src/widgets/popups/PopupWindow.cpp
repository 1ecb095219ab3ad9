/*
 * Lists the ways to get an item and takes the player to the one he taps. The constructor turns the
 * table row of the item into ways and adds a row to the list for each. A way is one number whose
 * range tells modules from normal and elite stages, and greying, refusing and opening are all
 * decided from it. A tap runs through go(), which turns a closed way down before anything is
 * closed, and then through the stage or the module branch.
 */
#include "widgets/popups/PopupWindow.h"

#include <limits>

#include "player/GameRole.h"
#include "player/ItemTypes.h"
#include "player/LevelDataManager.h"
#include "player/Modules.h"
#include "records/LevelData.h"
#include "runtime/Texts.h"
#include "tables/columns/Items.h"
#include "tables/columns/Stages.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/WhyNot.h"
#include "ui/WindowsManager.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {
namespace {

constexpr int kMostStages = 3, kDrops = 12, kAnyLevel = std::numeric_limits<int>::max();
// Targets above CAMPAIGN and below 20000 are normal stages, those from 20000 to 29999 elite ones.
// So 10203 is stage 203 of the normal plot, and 20203 is stage 203 of the elite plot.
constexpr int kElite = 20000, kBehindStages = 30000;

// Relies on the twelve item id columns standing next to each other in the table.
bool drops(const Row& stage, int itemId) {
  for (int column = CHAPTER_WuPin1Id; column < CHAPTER_WuPin1Id + kDrops; ++column) {
    if (stage.whole(column) == itemId) return true;
  }
  return false;
}

// The lowest ones that a player of the level may enter.
void addStages(std::vector<PopupWindow::Way>& ways, int itemId, int teamLevel, int most) {
  // `most` has to be at least 1: it is counted down after a stage is added, so the count would
  // step past 0 otherwise.
  const auto* stages = GameData::getInstance().getLevelConfigMap(plot_normal);
  if (!stages) return;
  for (const auto& [id, stage] : *stages) {
    if (stage.whole(CHAPTER_ZhanChangDengJi) > teamLevel || !drops(stage, itemId)) continue;
    ways.push_back({PopupWindow::CAMPAIGN + id, stage.text(CHAPTER_XiaoJieMing)});
    if (--most == 0) return;
  }
}

bool isStage(int target) { return target > PopupWindow::CAMPAIGN && target < kBehindStages; }

int kindOf(int target) { return target < kElite ? plot_normal : plot_elite; }

// Empty means that the way is open; otherwise it is the text that tells why not.
std::string whyNotGo(int target) {
  if (!isStage(target)) return isModuleOpen(target) ? "" : txt("txt_battle_desc_21");
  const LevelData* stage = LevelDataManager::getInstance().getLevelDataByID(
      target % PopupWindow::CAMPAIGN, kindOf(target));
  // Only a record that says locked bars the way; a stage without a record passes.
  return stage && stage->status == LevelData::STATUS_LOCKED ? txt("txt_wei_jiesuo_tip") : "";
}

bool isTaskScreen(int module) {
  return module == MODULE_RW || module == MODULE_RW_JQ || module == MODULE_RW_MR ||
         module == MODULE_RW_HD;
}

}  // namespace

Ref<PopupWindow> PopupWindow::open(int itemId, int count) {
  auto popup = make<PopupWindow>(itemId, count);
  WindowsManager::popup(popup);
  return popup;
}

PopupWindow::PopupWindow(int itemId, int count)
    : Dialog("1commonresource/huoqutujing_1"), m_itemId(itemId) {
  // m_closed is looked up at the tap, not here, so an owner can still set it after open() has
  // returned.
  bindAnswer("button_close", "关闭", [this] { m_closed(); });
  bindBackAnswer([this] { m_closed(); });
  // For silver the role's own amount is shown and the given count is ignored.
  showItem(itemId == ITEM_TYPE_SILVER_VALUE ? GameRole::getRole().jinqian : count);
  for (const Way& way : obtainWaysArr(itemId)) addRow(way);
}

void PopupWindow::showItem(int count) {
  const View header = ui["node_status_1"].setVisible(true);
  ItemIcon& icon = header["node_item_place"].put(ItemIcon::create(m_itemId));
  icon.showTip(false);
  header["label_name"].setText(icon.getItemName());
  header["label_desc"].setText(txt("txt_shop_desc_2"));
  header["label_count"].setText(count);
}

std::vector<PopupWindow::Way> PopupWindow::obtainWaysArr(int itemId) {
  const Row row = GameData::getInstance().getObtainWayCSVFile().getRowDataByKey(itemId);
  std::vector<Way> ways;
  bool inCampaign = false;
  // The columns come in pairs, a text and then its target, hence the step of 2 and the read at
  // column + 1.
  for (int column = OW_OWTxt1; column < OW_uiFUnc8; column += 2) {
    const std::string text = row.text(column);
    if (text.empty() || row.text(column + 1) == "0") continue;
    const int target = row.whole(column + 1);
    // A bare CAMPAIGN stands for the stages that drop the item: up to three of them take its
    // place, and its own text is not shown.
    if (target == CAMPAIGN) {
      inCampaign = true;
      addStages(ways, itemId, GameRole::getRole().teamLevel, kMostStages);
    } else {
      ways.push_back({target, text});
    }
  }
  // What he cannot have yet comes from the first stage that will drop it.
  if (ways.empty() && inCampaign) addStages(ways, itemId, kAnyLevel, 1);
  return ways;
}

void PopupWindow::addRow(const Way& way) {
  const View row = ui["lv_way"].addItem(ui["node_cell"]);
  row["label_desc"].setText(way.text);
  row["button_go"].setVisible(way.target != NOT_YET).setText(txt("txt_goto"));
  row["button_go"].setGrey(!whyNotGo(way.target).empty());
  // The target is copied, because `way` refers to an element of a list that is gone once the
  // constructor ends.
  row["button_go"].bindBTN("点击前往", [this, target = way.target] { go(target); });
}

void PopupWindow::go(int target) {
  if (target == NO_TARGET || refuseFor(whyNotGo(target))) return;
  isStage(target) ? goToStage(target) : goToModule(target);
}

void PopupWindow::goToStage(int target) {
  // The bare 20000 names no stage and leaves the plot type as it is.
  if (target != kElite) LevelDataManager::getInstance().setPlotType(kindOf(target));
  m_leaves();
  // A cleared stage offers its sweep beside this popup.
  openModule(target, {.parent = this, .varg1 = std::string("detail"), .varg2 = true});
  // Closed after the opening, since the new screen was given this popup as its parent.
  close();
}

// A task screen is reached through the function bar, which opens MODULE_RW whichever task module
// was meant. Without a bar such a way just closes the popup, and m_leaves does not run.
void PopupWindow::goToModule(int target) {
  FunctionBar* bar = FunctionBar::shown();
  if (bar || !isTaskScreen(target)) m_leaves();
  if (!isTaskScreen(target)) return leaveFor(target);
  close();
  if (bar) bar->openFunctionBarModuleById(MODULE_RW);
}

// After close() nothing here touches a member; the module id is a copy of its own.
void PopupWindow::leaveFor(int module) {
  close();
  const bool ofTheCity = module == MODULE_BB || module == MODULE_RW_HD || module == MODULE_CC_TQ;
  if (ofTheCity && !isInCity()) return goToCity(module);
  openModule(module);
}

}  // namespace plorx
