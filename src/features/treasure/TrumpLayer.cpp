/*
 * Runs the treasure house around two values, the chosen treasure and the open tab. The list is
 * requested once the screen is up; its answer and later pushes go through refresh(), which
 * rebuilds the rows, settles the choice and redraws. choose() and showTab() change one value each
 * and then draw the stand, the pane or the activation button that depends on it. Treasures are
 * read afresh by id for each drawing, so the screen keeps no copy that could grow stale.
 */
#include "features/treasure/TrumpLayer.h"

#include "engine/controls/Button.h"
#include "engine/nodes/Armature.h"
#include "features/forge/Forge.h"
#include "features/income/Income.h"
#include "features/treasure/TreasurePanes.h"
#include "net/MsgType.h"
#include "player/AnsDataManager.h"
#include "player/GameRole.h"
#include "player/guide/GuideIds.h"
#include "player/ItemData.h"
#include "player/TreasureData.h"
#include "tables/ModuleId.h"
#include "ui/dialogs/CommonRuleLayer.h"
#include "ui/ModulesManager.h"
#include "ui/ScreenTools.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/TreasureIcon.h"
#include "widgets/Reactions.h"

namespace plorx {
namespace {

constexpr int kTurnFrames = 600;
// In the order of Tab, which starts at 1, hence the index tab - 1.
constexpr const char* kTabs[] = {"jiBen_btn", "faBaoShengJi_btn", "jingJieChengZhang_btn"};

}  // namespace

TrumpLayer::TrumpLayer()
    : SceneScreen("1magickeyHouse/magickeyHouse1", MODULE_CBG),
      m_list(ui, [this](int id) { choose(id); }) {
  // Kept because the guide is given this button in listAnswered().
  m_back = View(CommonBarLayer::addTo(*this, [] { goToCity(); }, Bar::Treasures).getQuitButton());
  ui["guiZe_btn"].bindBTN("trump guiZe_btn", [] { popup<CommonRuleLayer>(rule_Trump); });
  for (const Tab tab : {kAttributes, kLevel, kGrowth}) {
    const std::string name = kTabs[tab - 1];
    ui[name].bindBTN("trump " + name, [this, tab] { showTab(tab); });
  }
  // Nothing is chosen yet, so this sets the tab buttons and panes but fills no pane.
  showTab(kAttributes);
  bindActions();
  ui.play(0, kTurnFrames, true);

  // Counts and the team's level arrive after the treasure's answer.
  for (const char* event :
       {kResolveClosedEvent, kConvertClosedEvent, kRoleChangeEvent, kBagChangedEvent}) {
    // Redraws the chosen treasure and leaves the rows alone; a change to the list itself comes in
    // through refresh().
    on(event, [this] { showInfo(); });
  }
  on<FightUp>(kFightUpEvent,
              [](const FightUp& up) { playFightUpAni(up.originFight, up.newFight); });
  onPush({msgType_Trump}, [this] { refresh(); });
  // Runs from a timer instead of inside the constructor. The mask it puts up is taken down by
  // listAnswered().
  ui.after("load", 0, [this] {
    showMask();
    AnsDataManager::getInstance().reqMagic(TreasureData::LOAD, 0,
                                           {this, [this] { listAnswered(); }});
  });
}

// After a refusal, too: the bag may hold an earlier answer.
void TrumpLayer::listAnswered() {
  hideMask();
  refresh();
  // Has to follow refresh(), since the guide looks for a treasure's button in the rows built
  // there.
  followGuide(ui, ForceType_trumpgrow, [this] { leadToActivation(); }, m_back);
}

// The choice survives as long as it is still listed; otherwise the first regular treasure takes
// its place, or 0 if there is none.
void TrumpLayer::refresh() {
  m_list.rebuild();
  if (!m_list.has(m_chosen)) {
    const std::vector<OwnTreasure> regulars = OwnTreasure::listed(OwnTreasure::Section::Regulars);
    m_chosen = regulars.empty() ? 0 : regulars.front().id();
  }
  choose(m_chosen);
}

void TrumpLayer::choose(int id) {
  m_chosen = id;
  m_list.mark(id);
  showInfo();
}

void TrumpLayer::showInfo() {
  ui["chosen"].setVisible(m_chosen != 0);
  ui["content_pnl"].setVisible(m_chosen != 0);
  // Comes before the early return, so the button is also settled when nothing is chosen.
  showActiveBtn();
  if (m_chosen == 0) return;
  showStand(OwnTreasure(m_chosen));
  showPane();
}

void TrumpLayer::showPane() {
  if (m_chosen == 0) return;
  const OwnTreasure treasure(m_chosen);
  if (m_tab == kAttributes) return showBasicInfo(ui["pane_1"], treasure);
  if (m_tab == kLevel) return showUpgradeInfo(ui["pane_2"], treasure);
  // The growth tab has two layouts. A plain growth step shows the first; a break-through, or a
  // treasure at the top, shows the second. Both are filled, but one is hidden.
  const bool plain = treasure.nextStep().kind == TreasureRules::Step::Growth;
  showGrowUpInfo(ui["growth"].setVisible(plain), treasure);
  showTuPoInfo(ui["breakThrough"].setVisible(!plain), treasure);
}

void TrumpLayer::showStand(const OwnTreasure& treasure) {
  const View stand = ui["chosen"];
  const Color colour = treasureColor(treasure.colour());
  stand["liang_lbl"].setText(treasure.name()).setColor(colour);
  stand["chengZhang_lbl"].setText(TreasureRules::growthText(treasure.growth));
  showAttributes(stand, treasure);
  TreasureIcon{stand["icon_pnl"]}.showBare(treasure, "LV.%d");
  stand["rays"].setColor(colour).setVisible(treasure.isActive);
  // The figure is made anew only for another treasure. This method also runs on bag and role
  // events, which would otherwise start its animation over each time.
  if (std::exchange(m_onStand, treasure.id()) != treasure.id()) {
    stand["figure"].put(Armature::create(treasure.figure())).play("wait", Armature::Loop::Forever);
  }
  // Outside the condition above, because an activation changes the grey but not the id.
  stand["figure"].setGrey(!treasure.isActive);
}

void TrumpLayer::showTab(Tab tab) {
  m_tab = tab;
  for (const Tab each : {kAttributes, kLevel, kGrowth}) {
    // The open tab's button is dimmed and takes no taps; the panes are numbered like the tabs, so
    // tab 2 shows pane_2.
    ui[kTabs[each - 1]].setBright(each != tab).setTouchable(each != tab);
    ui.at("pane_", each).setVisible(each == tab);
  }
  showPane();
  showActiveBtn();
}

// Depends on the tab as well as on the treasure, which is why both showTab() and showInfo() call
// it.
void TrumpLayer::showActiveBtn() {
  ui["keJiHuo_btn"].setVisible(m_tab == kAttributes && OwnTreasure(m_chosen).canActivate());
}

void TrumpLayer::leadToActivation() {
  // With nothing to activate there is no button to point at, so the guide is reported at once.
  if (!OwnTreasure(GUIDETRUMP_ID).canActivate()) return reportGuide(ForceType_trumpgrow);
  const auto chooseIt = [this] {
    // The activation button is visible only on the first tab and for a treasure that can be
    // activated, so both are set before the guide points at it.
    choose(GUIDETRUMP_ID);
    showTab(kAttributes);
    pointAt(ui["keJiHuo_btn"]);
  };
  GuideTip::addGuideTipWithGuideId({this, [this, chooseIt] {
                                      // Scrolling comes first, as buttonOf() gives an empty view
                                      // for a treasure that is out of sight.
                                      m_list.scrollTo(GUIDETRUMP_ID);
                                      pointAt(m_list.buttonOf(GUIDETRUMP_ID), {this, chooseIt});
                                    }});
}

}  // namespace plorx
