/*
 * Runs a turn as a chain of callbacks. A granted move is copied into m_move, the die and the
 * number play, the hero walks, and the event layer opens and later comes back through overCheck,
 * which frees the board or goes on to the summary. m_isExploring and the mask are switched
 * together by setBusy; a path that stops early has to go through endTurn, or the board stays
 * locked. Places are read from ExploreData, which the server's answers update, so steps that
 * depend on a new place wait for the answer.
 */
#include "features/explore/board/ExploreLayer.h"

#include "features/explore/board/ExploreOperateLayer.h"
#include "features/explore/board/PlayOnce.h"
#include "features/explore/ChangeCards.h"
#include "features/explore/ChangeLayer.h"
#include "features/explore/EventInfo.h"
#include "features/explore/events/Events.h"
#include "features/explore/events/SummaryView.h"
#include "features/explore/ExploreData.h"
#include "features/income/ConvertData.h"
#include "msgexplore.pb.h"
#include "tables/columns/Modes.h"
#include "ui/Tell.h"
#include "widgets/guide/Guidance.h"

namespace plorx {
namespace {

constexpr int kFaces = 6;
constexpr int kByDie = 0, kByRuyi = 1;
constexpr double kPauseBeforeSummary = 1, kNumberSeconds = 0.7, kPictureSeconds = 0.7;

ExploreData& explore() { return ExploreData::getInstance(); }
bool isGuided() { return GuideManager::getInstance().getCurrentGuideId() == ForceType_explore; }

}  // namespace

ExploreLayer::Move ExploreLayer::Move::granted() {
  const MsgAnsExplore& stored = explore().getAnsMsg();
  return {stored.move_step_type(), stored.move_step(), stored.event(), explore().skipsFight()};
}

ExploreLayer::ExploreLayer(int difficulty, bool fightReward, Callback<bool> leave)
    : Screen("1explore/explore"),
      m_curDiffcult(difficulty),
      m_leave(std::move(leave)),
      m_view(ui, difficulty),
      m_top(ui["Panel_Top"]),
      m_history(ui["Img_History_BG"]) {
  explore().m_iCurentDiffcult = difficulty;
  bindBack("Btn_Back", "返回按钮", [this] {
    if (!m_isExploring) m_leave(false);
  });
  ui["Btn_Explore"].bindBTN("探索按钮", [this] { exploreBtnCB(); });
  ui["Btn_Change"].bindBTN("变身按钮", [this] {
    whenPrepared([this] {
      addChild(
          make<ChangeLayer>(Callback<int>{this, [this](int id) { m_view.setChangeCard(id); }}));
    });
  });
  ui["Btn_RuYiBu"].bindBTN("如意步按钮", [this] {
    whenPrepared([this] {
      addChild(make<ExploreOperateLayer>(m_curDiffcult,
                                         Callback<>{this, [this] { executeExplore(); }},
                                         Callback<>{this, [this] { m_top.addMovePowerCB(); }}));
    });
  });
  ui["Img_Box"].bindTouch("运势", [this] { tellLuck(); });
  if (isGuided()) {
    for (const char* name : {"Btn_Explore", "Btn_Change", "Btn_RuYiBu"}) {
      ui[name].setTouchable(false);
    }
  }
  refreshUI();
  refreshBackGround();

  setBusy(true);
  // Steps left in the stored answer are a move that was granted but not played out, and it is
  // walked at once. Without any, overCheck frees the board or, on the last tile, goes on to the
  // finish. `pending` is taken when the callback is made, so an answer that arrives while the
  // fight reward is shown cannot change it.
  const Callback<> begin{this, [this, pending = Move::granted()] {
                           pending.steps > 0 ? executeExplore(pending)
                                             : overCheck(kPauseBeforeSummary);
                         }};
  ui.after("begin", 0, [fightReward, begin] { fightReward ? showFightReward(begin) : begin(); });
}

// --- what it shows ---

void ExploreLayer::refreshUI() {
  const int step = explore().stepOf(m_curDiffcult);
  // Has to precede m_history.refresh(), which reads the stored history: at step 0 the rows would
  // belong to an earlier run.
  if (step == 0) explore().clearHistory();
  m_top.getMovePower();
  m_top.setJinDuData(step);
  m_history.refresh();
  m_view.setChangeCard(explore().changeCard());
  m_view.showLuck(explore().getAnsMsg().special_status());
}

void ExploreLayer::refreshBackGround() { m_view.standOn(explore().stepOf(m_curDiffcult)); }

void ExploreLayer::tellLuck() const {
  const int luck = m_view.getBuffStatus();
  if (luck == 0) return;
  const char* words = luck > 0 ? "txt_ExploreLayer_fsztgljb" : "txt_ExploreLayer_ssztgljb";
  // The sign has already chosen the words, so -20 is shown as 20%. The value is widened before abs
  // because the smallest int has no positive counterpart.
  TipsHelper::createPopTipsView(fill("%s%d%%", txt(words), std::abs(int64_t{luck})), 1.5);
}

// Sends PREPARE and opens the layer in its answer, so the layer is built on fresh stored data. The
// board is busy just for the request and is freed before `open` runs. On a refusal nothing opens
// and the error is shown.
void ExploreLayer::whenPrepared(View::Call open) {
  if (m_isExploring) return;
  setBusy(true);
  const auto prepared = [this, open = std::move(open)] {
    setBusy(false);
    open();
  };
  explore().sendReq(ExploreData::PREPARE, m_curDiffcult, onAnswer(prepared, endTurnRefused()));
}

// --- a turn ---

void ExploreLayer::setBusy(bool busy) {
  m_isExploring = busy;
  ui["mask"].setVisible(busy);
}

void ExploreLayer::endTurn() {
  setBusy(false);
  guideExplore();
}

Refused ExploreLayer::endTurnRefused() {
  // The turn ends before the box appears, so the board is usable again once the box is gone, and a
  // guided player gets the pointer back.
  return [this](int code) {
    endTurn();
    CCMessageBoxForErrno(code);
  };
}

void ExploreLayer::guideExplore() {
  if (!isGuided()) return;
  // Right above the board: a refusal's box or a purchase stays in front of the finger.
  pointAt(ui["Btn_Explore"], {this, [this] { exploreBtnCB(); }}).setLocalZ(localZ());
}

bool ExploreLayer::isAtEnd() const {
  return explore().stepOf(m_curDiffcult) >= ExploreData::kLastTile;
}

void ExploreLayer::exploreBtnCB() {
  if (m_isExploring) return tell("txt_exploreing");
  // Only after a refused finish does the board take touches there.
  if (isAtEnd()) return overCheck();
  if (ConvertData::getInstance().movePoints().held <= 0) {
    // No request is sent and no endTurn follows on this path, so the guide is called directly.
    m_top.addMovePowerCB();
    return guideExplore();
  }
  setBusy(true);
  explore().sendReq(ExploreData::THROW, m_curDiffcult,
                    onAnswer([this] { executeExplore(); }, endTurnRefused()));
}

// The default argument is evaluated at the call, so executeExplore() without a move must run after
// the answer that grants it. A kind other than die or ruyi ends the turn without a walk.
void ExploreLayer::executeExplore(const Move& move) {
  if (move.kind != kByDie && move.kind != kByRuyi) return endTurn();
  // Puts the hero on the stored tile first, because the check below measures from m_view.tile().
  // Three tiles before the last, 3 steps pass and 4 are refused with a text; 0 steps pass too.
  refreshBackGround();
  if (move.steps < 0 || move.steps > ExploreData::kLastTile - m_view.tile()) {
    tell("txt_dice_num_err");
    return endTurn();
  }
  setBusy(true);
  m_move = move;
  ui["Btn_Explore"].setVisible(false);
  // The button is hidden while the die plays and comes back in the callback; the mask still keeps
  // it from being used during the walk.
  playOnce(ui["die"], "1explore/shaizi_node", [this] {
    ui["Btn_Explore"].setVisible(true);
    showNumber();
  });
}

void ExploreLayer::showNumber() {
  const auto walk = [this] { m_view.walk(m_move.steps, [this] { walkDone(); }); };
  // There are number pictures for the faces 1 to 6 only, so a move of 0 or of more than 6 steps
  // walks without one.
  if (m_move.steps < 1 || m_move.steps > kFaces) return walk();
  const View layer = ui.addLayout("1explore/shuziLayer");
  layer["Image_1"].setPicture(fill("img_shuzi_%d.png", m_move.steps));
  layer["Img_Face"].setPicture(fill("ts_shaizi%d.png", m_move.steps));
  playOnce(layer["rolling"], "1explore/shuzi_node", [layer, walk] {
    playOnce(layer["burst"], "1explore/sankai_effect");
    layer["result"].setVisible(true);
    // The walk begins 0.7 seconds after the result appears, and the number fades while the hero is
    // already moving. The next stage hangs on this call, not on the removal.
    layer->runAction(action::sequence({action::delay(kNumberSeconds), action::call(walk),
                                       action::fadeOut(0.3), action::removeSelf()}));
  });
}

// An eOVER move skips the bonus and the announcement. Otherwise the change card's bonus floats up
// first and the announcement follows; a card with item 0 or count 0 goes straight on.
void ExploreLayer::walkDone() {
  if (m_move.event == ExploreData::eOVER) return jumpToEnd();
  const Row card = ChangeCard::rowOf(m_view.getChangeId());
  const ItemCount bonus{card.whole(CHANGE_REWARD_ID), card.whole(CHANGE_REWARD_NUM)};
  if (bonus.id == 0 || bonus.count == 0) return showEventPic();
  m_view.floatGain(bonus, [this] { showEventPic(); });
}

void ExploreLayer::jumpToEnd() {
  const auto jumped = [this] {
    refreshUI();
    refreshBackGround();
    overCheck(kPauseBeforeSummary);
  };
  // The hero is redrawn and overCheck is asked in the answer, since both read the stored step.
  // Asked earlier, overCheck would still see the old tile and just end the turn.
  explore().reportEvent(m_curDiffcult, {ExploreData::eOVER, 1, m_move.steps},
                        onAnswer(jumped, endTurnRefused()));
}

void ExploreLayer::showEventPic() {
  const EventInfo info = EventInfo::of(m_move.event);
  // An event without a picture opens directly. With one, it opens after 0.2 + 0.7 = 0.9 seconds,
  // and then the splash removes itself.
  if (info.picture.empty()) return showEventUI();
  const View splash = ui.addLayout("1explore/event_layer");
  splash["event_pic"].setPicture(info.picture);
  splash["event_name"].setText(info.name);
  splash["sign"]->runAction(action::scaleTo(0.2, 1));
  splash->runAction(
      action::sequence({action::fadeIn(0.2), action::delay(kPictureSeconds),
                        action::call([this] { showEventUI(); }), action::removeSelf()}));
}

void ExploreLayer::showEventUI() {
  const Ref<ExploreEventLayer> event = make<ExploreEventLayer>(*this, m_move.event, m_move.spared);
  // The layer joins the board before the event starts, because a handler may show views in it or
  // report at once.
  addChild(event);
  startEvent(*event);
}

// --- the finish ---

void ExploreLayer::overCheck(double pause) {
  // A stored summary counts as a finish even if the step is short of the last tile.
  if (!isAtEnd() && !explore().summary()) return endTurn();
  setBusy(true);
  ui["festival"].put(QKUI::createEffectPathWithEvent("1explore/Scene", {}, true));
  const auto finished = [this, pause] { ui.after("summary", pause, [this] { showSummary(); }); };
  // With the summary already here, FINISH is not sent again; otherwise its answer leads to the
  // same pause.
  if (explore().summary()) return finished();
  explore().sendReq(ExploreData::FINISH, m_curDiffcult, onAnswer(finished, endTurnRefused()));
}

void ExploreLayer::showSummary() {
  const MsgAnsExplore* summary = explore().summary();
  // The summary is looked up again after the pause. If the answer brought none, the board is freed
  // and the explore button can ask for the finish once more.
  if (!summary) return endTurn();
  explore().eventId = ExploreData::eOVER;
  if (isGuided()) reportGuide(ForceType_explore);
  addChild(make<SummaryView>(*summary, Callback<>{this, [this] { m_leave(true); }}));
}

}  // namespace plorx
