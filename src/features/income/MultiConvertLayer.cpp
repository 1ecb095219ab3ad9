/*
 * Takes orders for 1, 3 or 10 conversions and works them off as single requests on a timer.
 * order() books them in the queue and starts the timer, and each tick of sendConvertReq() sends at
 * most one. An answer frees the queue for the next tick and redraws the offer and the log; a
 * refusal drops everything still open.
 */
#include "features/income/MultiConvertLayer.h"

#include "engine/controls/ListView.h"
#include "player/ItemTypes.h"
#include "ui/Tell.h"
#include "widgets/Price.h"

namespace plorx {
namespace {

// The constructor pairs these by index with the batch texts of the style, so both must keep the
// same order and length.
constexpr std::array kBatches{1, 3, 10};
constexpr double kPace = 0.8;

}  // namespace

MultiConvertLayer::MultiConvertLayer(const ConvertStyle& style)
    : ConvertScreen("1mainScene/convert_batch", style) {
  const std::vector<View> offers = ui.all("batch_", kBatches.size());
  for (size_t i = 0; i < kBatches.size(); ++i) {
    offers[i]["gain_icon"].setPicture(style.icon);
    offers[i]["order"].setText(txt(style.batches[i])).bindBTN("批量转换", [this, i] {
      order(kBatches[i]);
    });
  }
  ui["cell"]["gain_name"].setText(txt(style.gained));
  bindClose("Button_2", "关闭");
  MultiConvertLayer::showOffer();
  updateList();
}

void MultiConvertLayer::showOffer() {
  ConvertScreen::showOffer();
  const std::vector<View> offers = ui.all("batch_", kBatches.size());
  for (size_t i = 0; i < kBatches.size(); ++i) {
    const auto batch = ConvertData::getInstance().conversion(m_style.opt, kBatches[i]);
    showPrice(offers[i]["cost"], ITEM_TYPE_GOLD_VALUE, batch.gold);
    offers[i]["gain"].setText(batch.gain);
  }
}

void MultiConvertLayer::order(int count) {
  // Read before the order is booked, which makes the queue non-empty. A timer that is already
  // running also serves the new order.
  const bool idle = m_queue.empty();
  // With 5 left, a first order of 3 fits; a second of 3 would make 6 open and is turned down
  // whole.
  if (!m_queue.order(count, ConvertData::getInstance().conversion(m_style.opt).left)) {
    return tell("txt_convert_time_less");
  }
  if (idle) ui.every("send", kPace, [this] { sendConvertReq(); });
}

void MultiConvertLayer::sendConvertReq() {
  // Ticks go on while an answer is awaited, but next() then yields nothing. An answer that takes 1
  // second thus delays the next request to the second tick, 1.6 seconds after the last.
  if (m_queue.empty()) ui.stop("send");
  if (!m_queue.next()) return;
  convert(
      [this] {
        m_queue.answered();
        showOffer();
        updateList();
      },
      [this](int code) {
        // If the third of 10 is refused, the other 7 are never sent. The next tick finds the queue
        // empty and stops the timer.
        m_queue.refused();
        CCMessageBoxForErrno(code);
      });
}

void MultiConvertLayer::updateList() {
  const auto& log = ConvertData::getInstance().log(m_style.opt);
  const View list = ui["ListView_2"];
  list.clear();
  for (const ConvertData::Converted& made : log) {
    const View row = list.addItem(ui["cell"]);
    row["Text_20_0"].setText(made.gold);
    row["Text_24"].setText(made.gain);
    showMultiple(row, made.multiple);
  }
  // The log runs from oldest to newest, so the latest conversion is at the bottom.
  list.as<ListView>().jumpToBottom();
  ui["label_empty"].setVisible(log.empty());
}

}  // namespace plorx
