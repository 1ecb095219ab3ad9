/*
 * Runs the cooldown between challenges as a loop: start shows the time left and sets a one-second
 * timer, tick redraws it, and at zero the server is asked for the time anew. That answer, like the
 * one to a paid reset, leads back to start.
 */
#include "features/arena/ResetTimeLayer.h"

#include <fmt/format.h>

#include "features/arena/ArenaData.h"
#include "msgarena.pb.h"
#include "net/Poll.h"
#include "widgets/Purchase.h"
#include "widgets/Screen.h"

namespace plorx {

ResetTimeLayer::ResetTimeLayer(const View& label, const View& reset)
    : m_label(label), m_reset(reset) {
  m_reset.bindTouch("擂鼓山时间刷新", [this] { askToReset(); });
}

void ResetTimeLayer::start() {
  if (show()) m_label.every("cooldown", 1, polling([this] { tick(); }));
}

bool ResetTimeLayer::show() {
  const int64_t left = ArenaData::getInstance().getLessTime();
  // Minutes and seconds: 125 seconds left show as 02:05.
  m_label.setText(fmt::format("{:02}:{:02}", left / 60, left % 60));
  m_reset.setVisible(left > 0);
  if (left == 0) m_label.stop("cooldown");
  return left > 0;
}

void ResetTimeLayer::tick() {
  // At zero show has already stopped the timer, so this request goes out once; start sets the
  // timer again if the answer still holds a wait.
  if (show()) return;
  ArenaData::getInstance().reqArena(ArenaData::GET_CHANLENGE_TIME,
                                    onAnswer(*this, [this] { start(); }));
}

void ResetTimeLayer::askToReset() {
  const ArenaData& arena = ArenaData::getInstance();
  if (arena.getLessTime() == 0) return;
  if (const std::string why = arena.whyNot(ArenaData::RESET_TIME); !why.empty()) {
    return askToRecharge(why);
  }
  const auto reset = [this] {
    // The wait may have ended under the question.
    if (ArenaData::getInstance().getLessTime() == 0) return;
    ArenaData::getInstance().reqArena(ArenaData::RESET_TIME, onAnswer(*this, [this] { start(); }));
  };
  askToSpend({txt("txt_ChangeLayer_hf"),
              arena.getMsgAns().consume(),
              txt("txt_20_xianyu"),
              {plainWords(txt("txt_reset_fight_cd"))}},
             {this, reset});
}

}  // namespace plorx
