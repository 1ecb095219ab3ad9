/*
 * Shows the four gates, signs the player up at one and opens the detail of the gate he has joined.
 * The constructor sets up what needs no answer and then requests the state; arrive binds the gate
 * buttons once it is there. From then on refresh redraws the gates from the kept answer, after a
 * sign-up, a sweep, a new day or the closing of the detail.
 */
#include "features/defense/EndlessDefenseScene.h"

#include "features/defense/AreaDetailLayer.h"
#include "features/defense/EndlessActions.h"
#include "features/defense/EndLessDefenseData.h"
#include "msginfdefend.pb.h"
#include "player/TeamSettings.h"
#include "tables/ModuleId.h"
#include "ui/dialogs/CommonRuleLayer.h"
#include "ui/Tell.h"

namespace plorx {
namespace {

constexpr int kGates = 4;

EndLessDefenseData& endless() { return EndLessDefenseData::getInstance(); }
// A value of 0 or less means that no gate has been joined.
int joinedGate() { return endless().getMsgAns().role_info().join_area(); }
// Bounds the loops by the panels as well as by the list, so area_list(gate - 1) stays within
// range: an answer with three areas leaves gate 4 untouched.
int knownGates() { return std::min(kGates, endless().getMsgAns().area_list_size()); }

}  // namespace

EndlessDefenseScene::EndlessDefenseScene()
    : DefenseScreen("1eventDefense2/xuanguan", MODULE_WXSWXQ) {
  addBar();
  for (int gate = 1; gate <= kGates; ++gate) {
    ui.at("panel_guard_", gate)["image_guard_icon"].setPicture(EndLessDefenseData::areaImage(gate));
  }
  ui["button_rank"].bindBTN("排行榜", [this] { openEndlessRanking(*this); });
  ui["button_swap"].bindBTN("扫荡", [this] {
    askToSweep(*this, [this] {
      tell("txt_endless_swept");
      refresh();
    });
  });
  ui["ruleBtn"].bindBTN("规则按钮", [] { popup<CommonRuleLayer>(rule_endlessdefense); });
  ui.after("load", 0, [this] {
    endless().msgReqOpt(EndLessDefenseData::GetInfo, toShow([this] { arrive(); }));
  });
}

void EndlessDefenseScene::arrive() {
  for (const char* button : {"button_rank", "button_swap", "ruleBtn"}) ui[button].setVisible(true);
  const MsgInfDefendTeam& saved = endless().getMsgAns().defend_team();
  // Has to come before openDetail, because the detail screen takes the team it draws from these
  // settings and not from the answer.
  levelReadyDataManager::getInstance().setLevelTeam(LEVEL_DEFENSE_EXT, FIGHT_ATTACK, saved.team(),
                                                    saved.charm_id());
  for (int gate = 1; gate <= knownGates(); ++gate) {
    ui.at("panel_guard_", gate)["button_enter"].bindBTN(gate == joinedGate() ? "战斗中" : "报名",
                                                        [this, gate] { enter(gate); });
  }
  refresh();
  // A player who has already signed up thus lands straight in his gate's detail; for others the
  // call does nothing.
  openDetail();
  // All sign-ups have ended.
  onNewDay([this] {
    endless().msgReqOpt(EndLessDefenseData::GetInfo, onAnswer([this] {
                          refresh();
                          // An open detail shows the same data and must follow. It closes itself
                          // when the new answer names no joined gate.
                          if (m_detail) m_detail->refresh();
                        }));
  });
}

void EndlessDefenseScene::refresh() {
  const MsgAnsInfDefend& answer = endless().getMsgAns();
  for (int gate = 1; gate <= knownGates(); ++gate) showGate(gate, answer.area_list(gate - 1));
  const bool joined = joinedGate() > 0;
  ui["currentWave"].setText(EndLessDefenseData::waveConvert(answer.role_info().current()));
  ui["Image_187"].setVisible(joined);
  ui["Text_tishi"].setVisible(!joined);
  if (!joined) ui["button_swap"].setVisible(false);
}

void EndlessDefenseScene::showGate(int gate, const MsgInfDefendArea& area) {
  const View panel = ui.at("panel_guard_", gate), note = panel["note"];
  const bool own = gate == joinedGate();
  // Before a sign-up every known gate offers one. Afterwards only the player's own gate keeps its
  // button, now as the way in.
  panel["button_enter"]
      .setText(txt(own ? "txt_endless_enter" : "txt_endless_sign_up"))
      .setVisible(own || joinedGate() == 0);
  panel["image_joined"].setVisible(own);
  panel["label_guard_title"].setText(EndLessDefenseData::areaName(gate));
  panel["label_desc"].setText(fill("%d%%", area.attr_add()));
  panel["label_desc_0"].setText(fill("%d%%", area.get_ratio()));
  note["Text_2"].setText(area.role_num());
  note["Text_2_0"].setText(area.die_num());
  note["Text_2_1"].setText(area.area_kill());
  panel["touch_panel"].bindHold([note] { note.setVisible(true); },
                                [note] { note.setVisible(false); });
}

// A sign-up asks no question, and holds for the day.
void EndlessDefenseScene::enter(int gate) {
  // Decided at the tap and not when the button was bound, so the button that signed the player up
  // later opens the detail.
  if (joinedGate() > 0) return openDetail();
  endless().signUp(gate, onAnswer([this] {
                     refresh();
                     openDetail();
                   }));
}

void EndlessDefenseScene::openDetail() {
  // The detail closes itself for a gate outside this range, so none is opened for it.
  if (joinedGate() < 1 || joinedGate() > knownGates()) return;
  // What is done in the detail can change the figures shown here, hence the refresh when it
  // closes.
  m_detail = &popup<AreaDetailLayer>(Callback<>{this, [this] { refresh(); }});
}

}  // namespace plorx
