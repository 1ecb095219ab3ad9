/*
 * Lets the player pick among five boxes, pays for them and shows what they held. Each tap flips an
 * entry of m_chosen, and the number of chosen ones decides the offer in toggle(), confirm() and
 * open(). confirm() asks about the price where the offer demands it, open() sends the request, and
 * showPrizes() reveals the answer and closes. m_finished runs on closing, after success or after a
 * refusal that leaves him nothing to try.
 */
#include "features/remains/FinishAwardLayer.h"

#include "features/remains/EventRemainsData.h"
#include "msggoddess.pb.h"
#include "player/GameRole.h"
#include "runtime/ErrorCodes.h"
#include "ui/Tell.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

EventRemainsData& remains() { return EventRemainsData::getInstance(); }

}  // namespace

FinishAwardLayer::FinishAwardLayer(int difficulty, Callback<> finished)
    : Screen("1eventRemain/jiesuan"), m_difficulty(difficulty), m_finished(std::move(finished)) {
  ui["button_sure"].bindBTN("确定", [this] { confirm(); });
  bindBack([] {});  // or the key would leave the scene beneath
  for (int box = 1; box <= kBoxes; ++box) {
    // Boxes count from 1 as in the layout's node names, while m_chosen counts from 0.
    ui.at("node_item_", box)["image_box"].bindTouch("选择宝箱", [this, box] { toggle(box); });
  }
}

int FinishAwardLayer::chosenBoxes() const {
  return static_cast<int>(std::ranges::count(m_chosen, true));
}

void FinishAwardLayer::toggle(int box) {
  bool& chosen = m_chosen.at(box - 1);
  chosen = !chosen;
  ui.at("node_item_", box)["image_select"].setVisible(chosen);

  // Asked after the flip, so the text speaks of the boxes as they are now chosen.
  const EventRemainsData::BoxOffer offer = remains().boxOffer(chosenBoxes());
  ui["label_begin_desc"].setVisible(chosenBoxes() == 0);
  ui["node_label_container"].setVisible(chosenBoxes() > 0);
  if (offer.price == 0) {
    ui["label_desc"].setColourLine({plainWords(txt("txt_remains_free_box"))});
    return;
  }
  ui["label_desc"].setColourLine({plainWords(txt("txt_ChangeLayer_hf")), jadeWords(offer.price),
                                  nameWords(txt("txt_xianyu")),
                                  plainWords(txt("txt_ChangeLayer_gm")), amountWords(offer.items),
                                  plainWords(txt("txt_ge_dan") + txt("txt_object"))});
}

void FinishAwardLayer::confirm() {
  const int boxes = chosenBoxes();
  if (boxes == 0) return tell("txt_xuanzebaoxiangshoucimianfei");
  const EventRemainsData::BoxOffer offer = remains().boxOffer(boxes);
  if (!offer.asks) return open();
  askToSpend({.before = txt("txt_activity_desc_41"),
              .price = offer.price,
              .currency = txt("txt_xian_yu"),
              .after = {plainWords(txt("txt_ChangeLayer_gm")), amountWords(boxes),
                        plainWords(txt("txt_gebaoxiang"))}},
             {this, [this] { open(); }});
}

void FinishAwardLayer::open() {
  // The chests have no other way out, so only he stays who can choose fewer, or has met a busy
  // server for the first time. Those that are still due come again with the next visit.
  const auto refused = [this](int code) {
    // With three boxes chosen and too little jade he stays and can drop some; with one he cannot
    // go lower, and the popup closes. Server trouble keeps it open once: the exchange returns
    // false the first time and true from then on, and is reached only for that kind of error.
    const bool again = code == errorcodes::ERROR_GOLD_LESS
                           ? chosenBoxes() > 1
                           : isServerTrouble(code) && !std::exchange(m_refusedBefore, true);
    if (!again) closeAfter(m_finished);
    CCMessageBoxForErrno(code);
  };
  // Too little jade takes the same path as the server's refusal, without a request.
  if (remains().boxOffer(chosenBoxes()).price > GameRole::getRole().xianyu) {
    return refused(errorcodes::ERROR_GOLD_LESS);
  }
  // openSoulBoxes() is given only a number of boxes, so the difficulty must be selected first.
  remains().setCurrentSelectStage(m_difficulty);
  remains().openSoulBoxes(chosenBoxes(), onAnswer([this] { showPrizes(); }, refused));
}

void FinishAwardLayer::showPrizes() {
  constexpr double kShownSeconds = 2;
  const auto& prizes = remains().getStageInfo(m_difficulty).award_list();
  auto prize = prizes.begin();
  // Prizes are dealt to the chosen boxes from left to right: with boxes 2 and 5 chosen, the first
  // goes into 2 and the second into 5. If there are fewer prizes than chosen boxes, the rest stay
  // as they are. Touch is switched off for unchosen boxes too, before they are skipped.
  for (int box = 1; box <= kBoxes; ++box) {
    const View place = ui.at("node_item_", box);
    place["image_box"].setTouchable(false);
    if (!m_chosen[box - 1] || prize == prizes.end()) continue;
    place["image_box"].setPicture("btn_ty_jinxiang2.png");
    place["node_item_place"].put(ItemIcon::create(prize->item_id(), prize->item_num()));
    ++prize;
  }
  const auto finish = [this] { closeAfter([this] { m_finished(); }); };
  // From here the button closes the popup; with its former action it would ask for the boxes
  // again.
  ui["button_sure"].bindBTN("确定", finish);
  ui.after("finish", kShownSeconds, finish);
}

}  // namespace plorx
