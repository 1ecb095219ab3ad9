/*
 * Runs the city's row of system buttons from one table that says how each is named, shown, locked
 * and opened. A press goes through functionBarInsistOpen, which checks the lock, loads the
 * pictures and opens the module inside the row's host node. openSystem then clears what was open,
 * records the new system and slides the row away, while closeSystem clears the record and brings
 * the row back. m_current and m_open change together, except that a refused press resets m_current
 * alone. Red points and the order of the buttons follow events and server answers.
 */
#include "features/city/FunctionBarLayer.h"

#include <algorithm>

#include "engine/controls/Button.h"
#include "features/cards/Cards.h"
#include "features/friends/FriendData.h"
#include "features/tasks/TaskData.h"
#include "features/tasks/Tasks.h"
#include "net/MsgType.h"
#include "net/Poll.h"
#include "player/AnsDataManager.h"
#include "player/CardData.h"
#include "player/CardDataManager.h"
#include "player/GameRole.h"
#include "player/guide/GuideManager.h"
#include "player/Modules.h"
#include "records/HeroData.h"
#include "startup/PictureLoading.h"
#include "tables/ForceType.h"
#include "tables/ModuleId.h"
#include "tables/SceneResources.h"
#include "ui/BarTrip.h"
#include "ui/ModulesManager.h"
#include "ui/QKUI.h"

namespace plorx {
namespace {

using enum BarSystem;

constexpr double kBetweenPresses = 1.5, kArrivalDelay = 0.1;
constexpr float kGroundMargin = 20;

// The name forms the node names, so "card" leads to node_card and button_card. The host is the
// layout node that becomes the parent of the system's screen. MODULE_NONE in shownBy or lockedBy
// means that there is no such condition. The two may differ, as for RELATION, whose button can be
// visible while a press is still refused.
struct SystemRow {
  BarSystem system;
  const char *name, *pictures, *host;
  int shownBy = MODULE_NONE, lockedBy = MODULE_NONE;
};

// The order must follow the enum, because indexOf turns a system into its position by subtracting
// one. m_buttons and m_slots are filled in this order too. The first row must have no shownBy,
// since sortButton counts on at least one visible button before it picks a slot.
constexpr SystemRow kSystems[] = {
    {CARD, "card", "dlg_kapai", "node_card"},
    {KNASPACK, "bag", "dlg_bag", "node_bag"},
    {ZHULIAN, "duanzao", "dlg_zhulian", "node_card", MODULE_ZL, MODULE_ZL},
    {WUXING, "wuxing", "dlg_wuxing", "node_wuxing", MODULE_WXZH, MODULE_WXZH},
    {TASK, "task", "dlg_renwu", "node_task", MODULE_RW_JQ, MODULE_RW_JQ},
    {FRIEND, "friend", "dlg_haoyou", "node_card"},
    {RELATION, "relation", "dlg_jiban", "node_card", MODULE_JB_LB, MODULE_JB_QY},
    {LIANG_JIE, "lianjie", "dlg_lianjie", "node_card"},
};

// A system whose value is 0 would wrap round to the largest size_t. getFunctionCheckBox catches
// that with its size test, but rowOf does not test, so its callers must rule out NONE first.
size_t indexOf(BarSystem system) { return static_cast<size_t>(system) - 1; }
const SystemRow& rowOf(BarSystem system) { return kSystems[indexOf(system)]; }

// The tasks go by the level alone.
bool isShown(const SystemRow& row) {
  if (row.system == TASK) return isLevelReached(row.shownBy);
  return row.shownBy == MODULE_NONE || isModuleOpen(row.shownBy);
}

// True means that the press must stop here. The test for MODULE_NONE comes first, so a row without
// a lock never reaches refuseLocked.
bool refuse(const SystemRow& row) {
  if (row.system == TASK) return refuseBelowLevel(row.lockedBy);
  return row.lockedBy != MODULE_NONE && refuseLocked(row.lockedBy);
}

}  // namespace

FunctionBarLayer::FunctionBarLayer() : Screen("1mainScene/mainSceneList") {
  loadResourceForScene(ui_mainscen);
  ui["button_change"].bindBTN("主场景箭头按钮切换",
                              [this] { m_state == STATE_SHOW ? slideAway() : slideIn(); });
  // Only this frame event marks the row as shown, not the start of the slide. Until it comes,
  // m_state is still STATE_HIDE, so a call of slideAway in the middle of the slide plays "away"
  // rather than "disappear".
  ui.onFrameEvent("shown", [this] { m_state = STATE_SHOW; });
  for (const SystemRow& row : kSystems) {
    m_slots.push_back(ui["node_container"][std::string("node_") + row.name]);
    auto& button = m_buttons.emplace_back(ui[std::string("button_") + row.name]).as<Button>();
    button.setTag(static_cast<int>(row.system));
    // The handler outlives this loop but may keep its reference to the row, because kSystems lasts
    // as long as the program.
    QKUI::bindBTN(button, *this, "下面的按钮", false, kBetweenPresses).cb_click = [&](Button&) {
      // This holds back the player's own presses only. A direct call of functionBarInsistOpen is
      // not stopped by it.
      if (GuideManager::getInstance().isCurrentGuideId(ForceType_activeCard)) return;
      functionBarInsistOpen(row.system);
    };
  }
  updateTaskPoint();
  updateCardTips();
  pollingAgain(*this, [] { AnsDataManager::getInstance().reqFriend(FriendData::RED_POINTS); })();
  // Needs both m_buttons and m_slots complete, so it has to come after the loop above.
  sortButton();

  on(kFriendRedPointEvent, [this] { showPoint(FRIEND, FriendData::getInstance().hasTips()); });
  // Letters, tasks and the bag, too, bring or use up what a card grows by.
  for (const char* event :
       {kCardPointEvent, kCardsChangedEvent, kBagChangedEvent, kEquipmentEvent}) {
    // The scan of the cards runs from a timer and not inside the event, and all four events share
    // the one timer name.
    on(event, [this] { ui.after("cards", 0, [this] { updateCardTips(); }); });
  }
  on(kTaskPointEvent, [this] { updateTaskPoint(); });
  onPush({msgType_Task}, [this] { updateTaskPoint(); });
  // Tasks are done in battles and on the bar's own pages, of which the server may say nothing.
  const auto askTasks = pollingAgain(*this, [this] {
    TaskData::getInstance().sendReq(TaskData::BRIEF, onAnswer([this] { updateTaskPoint(); }, {}));
  });
  on(kAskTaskPointEvent, askTasks);
  on(kBarSystemClosedEvent, askTasks);
  askTasks();
  on(kTeamLevelEvent, [this] { sortButton(); });
  onNewDay(tellTasks);
  // However a system's screen has gone, the bar comes back.
  ui.every("system", 0, [this] {
    // closeSystem sets m_open back to NONE, so one vanished screen is handled once and not again
    // on the next round.
    if (m_open != NONE && !ModulesManager::getInstance().getLayerByID(moduleOf(m_open))) {
      closeSystem();
    }
  });
}

// --- systems ---

void FunctionBarLayer::functionBarInsistOpen(BarSystem system) {
  if (system == NONE) return;
  // closeSystem unfolds the row, so it must be put away again afterwards. If it was hidden, its
  // slide in has only just begun and m_state is still STATE_HIDE, so slideAway plays "away".
  if (system == m_current) {
    closeSystem();
    return slideAway();
  }
  const SystemRow& row = rowOf(system);
  if (refuse(row)) {
    m_current = NONE;
    return;
  }
  load_dlg_res(row.pictures,
               Callback<>{this, [this, &row] {
                            if (row.system == FRIEND)
                              AnsDataManager::getInstance().reqFriend(FriendData::FRIENDS);
                            openModule(moduleOf(row.system), {.parent = &ui[row.host].node()});
                          }});
}

// True means that the module belongs to one of these four systems, not that it has opened: the
// press may have been refused, or may have closed it. On false, openSoon falls back to openModule.
bool FunctionBarLayer::openFunctionBarModuleById(int module_id) {
  for (const BarSystem system : {CARD, ZHULIAN, KNASPACK, TASK}) {
    if (moduleOf(system) != module_id) continue;
    functionBarInsistOpen(system);
    return true;
  }
  return false;
}

// What still stands over the city would hide the system.
Node& FunctionBarLayer::openSystem(BarSystem system) {
  // Has to run before closeWindows, which resets m_open to NONE.
  BarTrip::getInstance().goOn(m_open);
  closeWindows();
  // Walks over a copy that holds references, because closing a screen may change the parent's list
  // of children during the loop.
  for (const Ref<Node>& above : std::vector(parent()->children())) {
    auto* screen = dynamic_cast<Screen*>(above.get());
    if (screen && screen->localZ() > localZ()) screen->close();
  }
  // Set only after closeWindows, which would wipe both again. The bag is the one system that
  // leaves the row touchable and its arrow visible.
  m_current = m_open = system;
  setFunctionBarTouchEnable(system != KNASPACK);
  slideAway();
  return ui[rowOf(system).host].node();
}

void FunctionBarLayer::closeSystem() {
  // Kept aside because closeWindows clears m_open, and the trip needs to know which system was
  // closed.
  const BarSystem closed = m_open;
  closeWindows();
  unfold();
  dispatchEvent(kBarSystemClosedEvent);
  if (const int left = BarTrip::getInstance().comeBack(closed)) openSoon(left);
}

// Removes the modules of all systems, whichever is open, and then frees the row. kShowMainEvent
// makes the main UI visible again.
void FunctionBarLayer::closeWindows() {
  m_current = m_open = NONE;
  ModulesManager& modules = ModulesManager::getInstance();
  modules.removeModuleByID(MODULE_KP_NR);
  for (const SystemRow& row : kSystems) modules.removeModuleByID(moduleOf(row.system));
  setFunctionBarTouchEnable(false);
  ui["layer_gray_mask"].setVisible(false);
  dispatchEvent(kShowMainEvent);
}

// Without a module to open, an interrupted trip is resumed. A guide ends the trip and nothing
// opens. Otherwise the module opens soon, and any module but MODULE_BB ends the trip as well.
void FunctionBarLayer::openOnArrival(int module_id) {
  BarTrip& trip = BarTrip::getInstance();
  if (module_id <= MODULE_NONE) {
    if (const int left = trip.comeBack()) openSoon(left);
    return;
  }
  const bool led = GuideManager::getInstance().isInGuide();
  if (led || module_id != MODULE_BB) trip.end();
  if (!led) openSoon(module_id);
}

void FunctionBarLayer::openSoon(int module_id) {
  // Stays true until the delay has run, so that isArriving covers the gap in which nothing has
  // opened yet.
  m_arriving = true;
  ui.after("arrival", kArrivalDelay, [this, module_id] {
    m_arriving = false;
    if (module_id == moduleOf(m_current)) return;  // a press would close it
    if (!openFunctionBarModuleById(module_id)) openModule(module_id);
  });
}

// --- the row ---

void FunctionBarLayer::slideIn() {
  ui.play("show");
  ui["layer_gray_mask"].setVisible(m_open != NONE);
  ui["button_change"].setSkin("fold");
}

void FunctionBarLayer::slideAway() {
  // A row that is away already does not show itself to slide once more.
  if (std::exchange(m_state, STATE_HIDE) == STATE_SHOW) {
    ui.play("disappear");
  } else {
    ui.play("away");
  }
  ui["layer_gray_mask"].setVisible(false);
  ui["button_change"].setSkin("unfold");
}

// An arrow that does nothing would only stand in the way of the screen.
void FunctionBarLayer::setFunctionBarTouchEnable(bool blocked) {
  // Mind the argument: true blocks the row and hides its arrow, in spite of the method's name.
  ui["node_clip"].setTouchable(!blocked);
  ui["button_change"].setVisible(!blocked);
}

// Each visible button takes the next slot, while a hidden one is put with the visible button
// before it. With ZHULIAN hidden, card takes slot 0 and bag slot 1, ZHULIAN shares slot 1, and
// WUXING moves up to slot 2 if it is shown.
void FunctionBarLayer::sortButton() {
  size_t shown = 0;
  for (const SystemRow& row : kSystems) {
    // The Ref keeps the button alive between its removal from the old slot and its arrival in the
    // new one.
    const Ref<Node> button = &m_buttons[indexOf(row.system)].setVisible(isShown(row)).node();
    if (button->visible()) ++shown;
    Node& slot = m_slots[shown - 1].node();
    if (button->parent() == &slot) continue;
    button->removeFromParent(false);
    slot.addChild(button);
  }
  Node& ground = ui["image_ground"].node();
  const float width = static_cast<float>(shown) * m_slots.front()->contentSize().width;
  // Five visible buttons with slots 100 wide give a ground of 520.
  ground.setContentSize({width + kGroundMargin, ground.contentSize().height});
}

void FunctionBarLayer::unfold() {
  if (m_state == STATE_HIDE) slideIn();
}

View FunctionBarLayer::getFunctionCheckBox(BarSystem system) const {
  return indexOf(system) < m_buttons.size() ? m_buttons[indexOf(system)] : View();
}

// --- red points ---

void FunctionBarLayer::showPoint(BarSystem system, bool shown) const {
  getFunctionCheckBox(system)["image_red_point"].setVisible(shown);
}

void FunctionBarLayer::updateTaskPoint() const {
  showPoint(TASK, isShown(rowOf(TASK)) && TaskData::getInstance().hasReward());
}

// One card with something to do is enough. Cards in the team are tested as owned, the inactive
// ones as not owned.
void FunctionBarLayer::updateCardTips() const {
  const auto anyOf = [](const CardList& cards, bool owned) {
    return std::ranges::any_of(cards,
                               [owned](const auto& card) { return cardHasTips(*card, owned); });
  };
  const CardDataManager& cards = CardDataManager::sharedManager();
  showPoint(CARD, anyOf(cards.getMyTeamArray(), true) || anyOf(cards.getNotActive(), false));
}

}  // namespace plorx
