/*
 * Shows five difficulties in a scrolling list, each with a button for the next step of its run.
 * The constructor schedules load(); its answer reaches arrive(), which creates the cells, and
 * later answers only bring those same cells up to date through refresh(). A button goes through
 * press(), which selects the difficulty in EventRemainsData before claiming, resetting or choosing
 * a card, since the requests themselves name none. m_resumesRun carries the return from a fight
 * until the card selection is due, which can be as late as after a reset.
 */
#include "features/remains/EventRemainsScene.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/controls/ListView.h"
#include "features/remains/EventRemainsData.h"
#include "features/remains/FinishAwardLayer.h"
#include "features/remains/SelectCardLayer.h"
#include "features/vip/VipData.h"
#include "msggoddess.pb.h"
#include "player/guide/GuideIds.h"
#include "player/guide/GuideManager.h"
#include "player/Modules.h"
#include "runtime/QKAudioManager.h"
#include "tables/ForceType.h"
#include "tables/ModuleId.h"
#include "tables/SceneResources.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/dialogs/CommonRuleLayer.h"
#include "ui/ModulesManager.h"
#include "ui/WhyNot.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/guide/Guidance.h"
#include "widgets/Outdated.h"
#include "widgets/Purchase.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

// In order of difficulty, which counts from 1 elsewhere: difficulty 1 is the entry at index 0.
constexpr struct {
  const char *title, *hardness;
  int module;
  int level;  // printed on the lock; what opens it is the module
} kDifficulties[] = {
    {"txt_xuanwu", "txt_ExploreSelectLayer_jd", MODULE_WHYJ_ND1, 35},
    {"txt_baihu", "txt_ExploreSelectLayer_zd", MODULE_WHYJ_ND2, 50},
    {"txt_zhuque", "txt_ExploreSelectLayer_kn", MODULE_WHYJ_ND3, 65},
    {"txt_qinglong", "txt_ExploreSelectLayer_kb", MODULE_WHYJ_ND4, 80},
    {"txt_mohuanvwa", "txt_ExploreSelectLayer_em", MODULE_WHYJ_ND5, 95},
};
// Five cells with three in sight leave two steps of scrolling, so the first in sight has an index
// from 0 to 2.
constexpr int kCount = std::size(kDifficulties), kInSight = 3;

EventRemainsData& remains() { return EventRemainsData::getInstance(); }

}  // namespace

EventRemainsScene::EventRemainsScene(bool afterFight)
    : SceneScreen("1eventRemain/eventRemain", MODULE_WHYJ), m_resumesRun(afterFight) {
  constexpr int kMusic = 1005;
  loadResourceForScene(ui_huodong2);
  QKAudioManager::sharedAudioManager().playeMusicByMusicId(kMusic);
  CommonBarLayer::addTo(*this, [] { goToCity(); });
  ui["button_left"].bindBTN("点击左边", [this] { scrollBy(-1); });
  ui["button_right"].bindBTN("点击右边", [this] { scrollBy(1); });
  ui["lv_remain"].as<ListView>().setScrollHandler([this] { showArrows(); });
  ui["button_info"].bindBTN("点击信息", [] { popup<CommonRuleLayer>(rule_HD2); });
  followGuide(ui, [this](int guide) { lead(guide); });
  ui.after("load", 0, [this] { load(); });
  if (isModuleOpen(MODULE_WHYJ)) GuideManager::getInstance().sendFinishIfNot(tipGuideId_nvwa);
}

// arrive() appends cells without clearing the list, so a second answer would double them. The
// ticket held by the answer's handler marks the request as under way, and further calls return at
// once.
void EventRemainsScene::load() {
  if (m_loading) return;
  remains().eventRemainsMsgReqOpt(
      EventRemainsData::GET_INFO,
      toShow([this, ticket = m_loading.begin()] { arrive(); }, refuseTrial));
}

// The guide can ask before the first answer, when there is no button to point at; then it only
// makes sure that the loading is under way. Later it points at difficulty 1, provided that its
// next step is the card selection, and otherwise reports the guide.
void EventRemainsScene::lead(int guide) {
  if (guide != ForceType_nvwa) return;
  if (m_cells.empty()) return load();
  if (!remains().isKnown(1) || remains().nextStep(1) != EventRemainsData::CHOOSE_CARD) {
    return reportGuide(guide);
  }
  pointAt(m_cells.front()["button_fight"]);
}

void EventRemainsScene::arrive() {
  for (int cell = 0; cell < kCount; ++cell) {
    m_cells.push_back(ui["lv_remain"].addItem(ui["node_cell"]));
  }
  if (m_resumesRun) {
    // Puts the last played difficulty in the middle where the list allows. For difficulty 4 the
    // first index is 2, so 3, 4 and 5 are in sight; 5 would give 3 and is held at 2, and 1 would
    // give -1 and is held at 0.
    const int before = std::clamp(remains().lastStage - 2, 0, kCount - kInSight);
    ui["lv_remain"].as<ListView>().setOffset(placeOf(before));
  }
  refresh();
  resumeRun();
  onNewDay([this] { askAgain(); });
  on(kVipLevelEvent, [this] { askAgain(); });  // a higher VIP has more resets
  if (const int finished = remains().stageWithBoxes()) {
    popup<FinishAwardLayer>(finished, Callback<>{this, [this] { askAgain(); }});
  }
}

void EventRemainsScene::askAgain() {
  remains().eventRemainsMsgReqOpt(EventRemainsData::GET_INFO, onAnswer([this] { refresh(); }));
}

void EventRemainsScene::refresh() {
  int difficulty = 0;
  // The cells were added in order of difficulty, so counting them from 1 is enough. Before
  // arrive() there are none, and nothing happens.
  for (const View& cell : m_cells) showDifficulty(cell, ++difficulty);
}

void EventRemainsScene::resumeRun() {
  const MsgGoddessInfo& last = remains().getStageInfo(remains().lastStage);
  // A run with all its fights won leaves m_resumesRun set, so that the call after a reset in
  // askToReset() can still open the selection. With 5 of 5 won nothing opens; once the reset has
  // brought it to 0 of 5, it does. Clearing the flag below makes this happen once.
  if (!m_resumesRun || last.stage() >= last.total_stage()) return;
  m_resumesRun = false;
  // After a late answer he may have opened something else, and goes on by the stage's button.
  if (!isCovered(ui.node())) chooseCard(remains().lastStage);
}

void EventRemainsScene::showDifficulty(const View& cell, int difficulty) {
  const auto& fixed = kDifficulties[difficulty - 1];
  const MsgGoddessInfo& run = remains().getStageInfo(difficulty);
  // A tutorial difficulty is playable even while its module is closed.
  const bool open = isModuleOpen(fixed.module) || EventRemainsData::isTutorial(difficulty);
  cell["image_icon"].setPicture(fill("img_wh_BOSS_%d.png", difficulty));
  cell["label_title"].setText(txt(fixed.title));
  cell["image_hard_level"].setText(txt(fixed.hardness));
  std::vector<int> rewards;
  for (const MsgItemUnit& item : run.pass_award()) rewards.push_back(item.item_id());
  RewardSlots{"node_item_place_", 0.75f}.show(cell, rewards);

  cell["node_lock"].setVisible(!open);
  cell["label_level"].setText(fixed.level);
  cell["label_desc_1"].setText(txt("txt_jibie") + txt("txt_godbase_open"));
  // An open difficulty shows its fight controls only once its run is known; until then neither
  // they nor the lock are visible.
  cell["node_fight"].setVisible(open && remains().isKnown(difficulty));
  cell["label_complete_left"].setText(run.stage());
  cell["label_complete_right"].setText(fill("/%d", run.total_stage()));
  cell["bar_complete"].setProgress(run.stage(), run.total_stage());
  cell["red_point"].setVisible(remains().nextStep(difficulty) == EventRemainsData::CLAIM_AWARD);
  // Text and action are set anew with each refresh, but the press looks up the next step when it
  // happens.
  cell["button_fight"]
      .setText(remains().buttonText(difficulty))
      .bindBTN(fill("挑战%d", difficulty), [this, difficulty] { press(difficulty); });
}

// --- scrolling ---

int EventRemainsScene::firstInSight() const {
  const auto& list = ui["lv_remain"].as<ListView>();
  const float end = list.minOffset().x;
  // The offset runs from 0 to the negative `end`, so their quotient is the share scrolled. With an
  // end of -400 and an offset of -190 it is 0.475, times 2 is 0.95, rounded to index 1. A list
  // that cannot scroll has no negative end and gives 0, which also avoids dividing by zero.
  return end < 0 ? static_cast<int>(std::lround(list.offset().x / end * (kCount - kInSight))) : 0;
}

void EventRemainsScene::showArrows() {
  ui["button_left"].setVisible(firstInSight() > 0);
  ui["button_right"].setVisible(firstInSight() < kCount - kInSight);
}

// The inverse of firstInSight(): with an end of -400, index 1 stands at -200 and index 2 at -400.
Vec2 EventRemainsScene::placeOf(int first) const {
  const float end = ui["lv_remain"].as<ListView>().minOffset().x;
  return {end * static_cast<float>(first) / (kCount - kInSight), 0};
}

// The sum is not clamped here; showArrows() hides the arrow that would lead past either end.
void EventRemainsScene::scrollBy(int cells) {
  ui["lv_remain"].as<ListView>().scrollToOffset(placeOf(firstInSight() + cells));
}

// --- a difficulty's button ---

void EventRemainsScene::press(int difficulty) {
  remains().setCurrentSelectStage(difficulty);
  switch (remains().nextStep(difficulty)) {
    case EventRemainsData::CLAIM_AWARD:
      return claim(difficulty);
    case EventRemainsData::RESET:
      return askToReset(difficulty);
    case EventRemainsData::CHOOSE_CARD:
      // Remembered for the way back from the fight. An older resumption still waiting for a reset
      // is dropped, or it would open a selection later on top of this choice.
      remains().lastStage = difficulty;
      m_resumesRun = false;
      chooseCard(difficulty);
  }
}

void EventRemainsScene::chooseCard(int difficulty) {
  popup<SelectCardLayer>(difficulty, Callback<>{this, [this] { refresh(); }});
}

void EventRemainsScene::claim(int difficulty) {
  // The award is read from the run when the answer has come, not when the button is pressed.
  const auto claimed = [this, difficulty] {
    showAward(awardsOf(remains().getStageInfo(difficulty).pass_award()));
    refresh();
  };
  remains().eventRemainsMsgReqOpt(EventRemainsData::GET_PASS_AWARD,
                                  onAnswer(claimed, outdated([this] { askAgain(); })));
}

void EventRemainsScene::askToReset(int difficulty) {
  if (refuseFor(remains().whyNotReset(difficulty))) return;
  const bool free = remains().resetKind(difficulty) == EventRemainsData::RESET_FREE;
  const int price = free ? 0 : remains().getMsgAns().buy_info().consume_gold();
  // The price is the one he was asked about, while his jade is checked only when he agrees. Both
  // dialogs keep a copy of this, as they outlast the call.
  const auto reset = [this, price] {
    if (refuseShortOfJade(price)) return;
    const auto done = [this] {
      refresh();
      // Opens the card selection only if he came from this scene's last fight and the run had been
      // complete; otherwise the new state is all he sees.
      resumeRun();
    };
    remains().eventRemainsMsgReqOpt(EventRemainsData::BUY_ATK_TIMES_COUNT,
                                    onAnswer(done, outdated([this] { askAgain(); })));
  };
  if (free) {
    return CommonDialogRichText::addCommonDialogRich(
        {{plainWords(txt("txt_chongzhibencimianfei"))}}, {this, reset});
  }
  askToSpend({.before = txt("txt_activity_desc_41"),
              .price = price,
              .currency = txt("txt_name_1"),
              .after = {plainWords(txt("txt_chongzhiwenhao"))}},
             {this, reset});
}

}  // namespace plorx
