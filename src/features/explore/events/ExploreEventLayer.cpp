/*
 * Carries an event from its start to its end for the functions that play it. It holds one view at
 * a time, decides whether the player may close it, and sends the result to the server. An accepted
 * report refreshes the board and runs the caller's next step; overCheck then closes the layer and
 * returns the turn to the board. A refusal either allows another try or leaves the board.
 */
#include "features/explore/events/ExploreEventLayer.h"

#include "features/explore/board/ExploreLayer.h"
#include "features/explore/ExploreData.h"
#include "msgexplore.pb.h"
#include "runtime/ErrorCodes.h"

namespace plorx {

ExploreEventLayer::ExploreEventLayer(ExploreLayer& onBoard, int eventType, bool fightSpared)
    : Screen("1explore/event"), board(onBoard), type(eventType), spared(fightSpared) {
  ExploreData::getInstance().eventId = type;
}

const MsgEventUnit& ExploreEventLayer::unit() {
  return ExploreData::getInstance().getAnsMsg().event_unit();
}

Awards ExploreEventLayer::items() { return awardsOf(unit().item_list().item_info()); }

void ExploreEventLayer::showItems(Callback<> then) {
  // showAward may return no popup, and then there is no buff status to set.
  if (const Ref<CommonAwardLayer> popup = showAward(items(), std::move(then))) {
    popup->setBuffStatus(ExploreData::getInstance().getAnsMsg().current_effect());
  }
}

View ExploreEventLayer::showView(std::string_view layout) {
  removeView();
  return m_view = ui["views"].addLayout(layout);
}

void ExploreEventLayer::removeView() {
  forbidClosing();
  if (m_view) std::exchange(m_view, {})->removeFromParent();
}

void ExploreEventLayer::allowClosing(int result) {
  m_closable = true;
  bindBack("guanBi_btn", "点击关闭按钮", [this, result] {
    // m_closable is tested at the tap, so a button bound earlier does nothing once closing is
    // forbidden.
    if (m_closable) report(result, [this] { overCheck(); });
  });
}

void ExploreEventLayer::forbidClosing() {
  m_closable = false;
  bindBack([] {});
}

// Calls during a running report are ignored. An accepted answer leaves m_reporting and the shield
// set, so nothing more can be reported from this layer; a refusal lifts both.
void ExploreEventLayer::report(int result, View::Call accepted) {
  if (m_reporting || closed()) return;
  const auto wait = [this](bool reporting) {
    m_reporting = reporting;
    ui["shield"].setVisible(reporting);
  };
  const auto answered = [this, accepted = std::move(accepted)] {
    board.refreshUI();
    // If the answer already brought the summary, the caller's step, such as showing rewards, is
    // skipped.
    ExploreData::getInstance().summary() ? overCheck() : accepted();
  };
  const auto refused = [this, wait](int code) {
    wait(false);
    const bool gone = code == errorcodes::ERROR_PLACE_RENEWED;  // played on another device of his
    // A first refusal keeps a closable event open for another try; a second one, or an event that
    // cannot be closed, leads back to the list. The exchange stands first so that short-circuiting
    // cannot skip setting the flag.
    if (std::exchange(m_refusedBefore, true) || !m_closable || gone) {
      closeAfter([this] { board.abandon(); });
    }
    CCMessageBoxForErrno(code);
  };
  wait(true);
  ExploreData::getInstance().reportEvent(board.getDiffcult(), {type, result, board.getDicenum()},
                                         onAnswer(answered, refused));
}

void ExploreEventLayer::reportAndReward(int result) {
  // The items are read in the answer, since it may change the stored event unit.
  report(result, [this] { showItems(then([this] { overCheck(); })); });
}

void ExploreEventLayer::overCheck() {
  closeAfter([this] { board.overCheck(); });
}

}  // namespace plorx
