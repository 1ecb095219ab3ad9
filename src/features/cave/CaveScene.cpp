/*
 * Shows one cave slot at a time and keeps the bar of slots, the red dots and the middle of the
 * screen in step with CaveData. An answer to GET_INFO leads to updateCaveUILayer, which redraws
 * the slots, and these redraw the dots and the middle: MyCaveLayer for an occupied slot, the
 * choice of three kinds for an empty one. Choosing a slot takes the same path without a request.
 * Raids, guards, log and adventure open on top of the scene.
 */
#include "features/cave/CaveScene.h"

#include "features/cave/CaveKinds.h"
#include "features/cave/CavePlunderLayer.h"
#include "features/cave/CaveRiskLayer.h"
#include "features/cave/MyCaveLayer.h"
#include "features/cave/RiskData.h"
#include "features/team/Team.h"
#include "features/vip/VipData.h"
#include "msgcave.pb.h"
#include "net/Poll.h"
#include "player/SdkManager.h"
#include "tables/ModuleId.h"
#include "ui/dialogs/CommonRuleLayer.h"
#include "ui/dialogs/DayLog.h"
#include "ui/dialogs/LogLayer.h"
#include "ui/ModulesManager.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/Outdated.h"

namespace plorx {
namespace {

constexpr float kSlotWidth = 73;
constexpr double kRedPointSeconds = 10;

}  // namespace

CaveScene::CaveScene() : SceneScreen("1cave/caveUI_panel", MODULE_DTFD) {
  SdkManager::getInstance().analytics_retention("mine");
  // CaveData is shared and keeps its index between visits, so each new scene starts again from the
  // first slot.
  m_caves.shownIndex = 1;
  CommonBarLayer::addTo(*this, [] { goToCity(); }, Bar::Cave);

  ui["guize_btn"].bindBTN("规则按钮", [] { popup<CommonRuleLayer>(rule_KuangDong); });
  ui["jilu_btn"].bindBTN("记录按钮", [this] { openLog(); });
  ui["riskBtn"].bindBTN("冒险", [] { popup<CaveRiskLayer>(); });
  ui["changeBtn"].bindBTN("更换", [this] {
    // The pointer is weak and empty while the shown slot has no cave, so there may be nothing to
    // give up.
    if (m_myCave) m_myCave->clearCaveAndCollectResource();
  });
  ui["fangshou_btn"].bindBTN("点击防守按钮", [this] { chooseGuards(); });
  ui["lveduo_btn"].bindBTN("点击掠夺按钮", [this] { openPlunder(); });

  on(kAdventureEvent, [this] { updateRedPoint(); });
  on(kVipLevelEvent, [this] { sendCaveMsg(); });  // a higher VIP has more caves
  ui.every("red points", kRedPointSeconds, [this] {
    updateRedPoint();
    ui["double_img"].setVisible(m_caves.isDoubleRaid());
  });
  ui.after("ask", 0, [this] { sendCaveMsg(); });
  ui.after("adventure", 0, polling([] { RiskData::getInstance().riskReqOpt(RiskData::GET_INFO); }));
  // The flag is still set when the player left through a raid and not by the close button, so he
  // finds the panel open again.
  if (m_caves.isOpenPlunder) ui.after("raid panel", 0, [this] { openPlunder(); });
}

void CaveScene::onCleanup() {
  // The scene may go while the guards are still being chosen, before either end of the team setup
  // has removed the marks.
  if (m_choosesGuards) CaveData::getInstance().clearCaveCardandTrump();
  SceneScreen::onCleanup();
}

void CaveScene::sendCaveMsg() {
  m_caves.reqCaveOpt(CaveData::GET_INFO, toShow([this] {
                       m_caves.takeAttackTeam();
                       updateCaveUILayer();
                     }));
}

void CaveScene::updateCaveUILayer() {
  ui["double_img"].setVisible(m_caves.isDoubleRaid());
  updateSlots();
}

void CaveScene::updateSlots() {
  const auto& slots = m_caves.getMsgAns().cave_list();
  const View bar = ui["cavebar_pos"].setVisible(true)["root_panel3"];
  // The bar moves left by one width for each open slot, since one locked slot is shown after them:
  // two open slots give -146. It stops at five widths, -365, because with all six open no locked
  // one follows.
  bar->setPosition(-kSlotWidth * static_cast<float>(std::min(slots.size(), CaveData::kSlots - 1)),
                   0);
  for (int slot = 1; slot <= CaveData::kSlots; ++slot) {
    const View item = bar.at("item", slot).setVisible(slot <= slots.size() + 1);
    const bool open = slot <= slots.size(), shown = open && slot == m_caves.shownIndex;
    const int cave = open ? slots[slot - 1].id() : 0;
    item["xuanZhe_img"].setVisible(shown);
    item["suo_img"].setVisible(!open);
    item["plus_img"].setVisible(open);
    if (cave > 0) item["kind_img"].setPicture(CaveKind::ofCave(cave).icon);
    const View occupied = item["working_btn"].setVisible(cave > 0).setTouchable(!shown),
               empty = item["unselect_btn"].setVisible(cave <= 0).setTouchable(!shown);
    if (!open) {
      // A locked slot counts as cave 0, so its empty button is the visible one, and here it gets
      // the tip on how to open the slot in place of a selection.
      empty.bindBTN("点击未开放洞府",
                    [slot] { TipsHelper::createPopTipsView(CaveData::howToOpen(slot)); });
      continue;
    }
    const auto select = [this, slot] {
      // The index must change before the redraw, which reads it for the frame, for the touchable
      // buttons and for the layer in the middle.
      m_caves.shownIndex = slot;
      updateSlots();
    };
    occupied.bindBTN(fill("点击洞府%d", slot), select);
    empty.bindBTN(fill("点击空洞府%d", slot), select);
  }
  updateRedPoint();
  updateCaveLayer();
}

void CaveScene::updateRedPoint() {
  ui["riskBtn"]["tishi"].setVisible(RiskData::getInstance().checkRiskState());
  const auto& slots = m_caves.getMsgAns().cave_list();
  for (int i = 0; const View& item : ui["root_panel3"].all("item")) {
    // Items and slots are walked side by side from 0. Items beyond the player's slots are locked
    // and get no dot.
    item["tishi"].setVisible(i < slots.size() && CaveData::isIdle(slots[i]));
    ++i;
  }
}

void CaveScene::updateCaveLayer() {
  const MsgCaveUnit* slot = m_caves.shownSlot();
  ui["changeBtn"].setVisible(slot && slot->id() > 0);
  if (!slot) return;
  if (slot->id() <= 0) {
    // The cave's layer has to go before the choice of kinds takes its place. Resetting the pointer
    // makes the next occupied slot build a new layer.
    if (m_myCave) m_myCave->close();
    m_myCave = {};
    return showKindChoice();
  }
  // The member is emptied as the choice is removed; otherwise showKindChoice would take it for
  // still open and return without building one.
  if (m_choice) std::exchange(m_choice, {})->removeFromParent();
  // A layer that is already there is refreshed for the slot now shown, so a change between two
  // occupied slots builds nothing new.
  if (m_myCave) return m_myCave->updateMyCaveLayer();
  const auto mine = make<MyCaveLayer>(Callback<>{this, m_askAgain});
  ui["caveParentNode"]->addChild(mine);
  m_myCave = mine.get();
}

void CaveScene::showKindChoice() {
  if (m_choice) return;
  m_choice = ui["caveParentNode"].addLayout("1cave/emptyCave");
  for (const auto kind : {CaveData::SPIRIT_POWER, CaveData::SILVER, CaveData::WORLD_EARTH}) {
    const CaveKind& looks = CaveKind::of(kind);
    const View place = m_choice.at("mid_panel", kind);
    place["title_lbl"].setText(txt(looks.offerTitle));
    place["speed_lbl"].setText(txt(looks.offer));
    place["resource_img"].setPicture(looks.resourceIcon);
    place["effect_pos"].showEffect("fd_rk");
    place["kuang_btn"].bindTouch(fill("选择占领洞府类型%d", int{kind}),
                                 [this, kind] { occupy(kind); });
  }
}

void CaveScene::occupy(CaveData::Kind kind) {
  const auto occupied = [this] {
    // The slot is drawn after a fresh GET_INFO and not straight from the answer to the occupation.
    m_caves.reqCaveOpt(CaveData::GET_INFO, onAnswer([this] { updateCaveUILayer(); }));
  };
  m_caves.occupy(kind, onAnswer(occupied, outdated([this] { sendCaveMsg(); })));
}

void CaveScene::openPlunder() {
  popup<CavePlunderLayer>();
  m_caves.isOpenPlunder = true;
}

// However it ends, the marks go: they would show in the team setup of every other mode.
void CaveScene::chooseGuards() {
  const auto unmark = [this] {
    m_choosesGuards = false;
    m_caves.clearCaveCardandTrump();
  };
  const auto saved = [this, unmark] {
    unmark();
    updateCaveLayer();
  };
  // The marks must be set before the team setup opens, so that it can show which cards and
  // treasures already guard a slot.
  m_caves.markGuards();
  // From here until unmark runs, onCleanup is responsible for removing the marks too.
  m_choosesGuards = true;
  openTeamSetup({.kind = LEVEL_CAVE,
                 .side = FIGHT_DEFENSE,
                 .save = [this](const Reply& reply) { m_caves.saveTeam(FIGHT_DEFENSE, reply); },
                 .onOk = {this, saved},
                 .onCancel = {this, unmark}});
}

void CaveScene::openLog() {
  m_caves.reqCaveOpt(CaveData::GET_FIGHR_RECORD, onAnswer([this] {
                       LogLayer& log = popup<LogLayer>();
                       log.setTitle("imgdb_zdjl.png");
                       log.setLogData(m_caves.getCaveLog());
                     }));
}

}  // namespace plorx
