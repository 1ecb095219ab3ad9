/*
 * Lists cards in a grid and hands the id of the one picked to a callback, after a question if the
 * card has to leave another duty. The path runs from a touch through askDutyChange() to choose(),
 * which calls back and lets the window close.
 */
#include "widgets/cards/DutyCardPicker.h"

#include "records/HeroData.h"
#include "ui/dialogs/CommonDialogLayer.h"
#include "ui/Grid.h"
#include "widgets/cards/CardLooks.h"

namespace plorx {

CardList dutyCards() {
  CardList cards = CardDataManager::sharedManager().usable();
  std::erase_if(cards, [](const Ref<HeroData>& card) { return card->isProtagonist(); });
  return cards;
}

std::string_view dutyQuestion(int cardId, GameRole::Binding duty) {
  // From the row's duty to the column's, both in the order of GameRole::Binding.
  constexpr std::string_view kQuestions[4][4] = {
      {},
      {"", "", "txt_friend_to_cave", "txt_friend_to_risk"},
      {"", "txt_cave_to_friend", "", "txt_cave_to_risk"},
      {"", "txt_risk_to_friend", "txt_risk_to_cave", ""},
  };
  // Both indices must lie in 0 to 3. A card in state 2 wanted for duty 1 gives
  // "txt_cave_to_friend"; row 0 and the diagonal are empty, so nothing is asked there.
  return kQuestions[GameRole::getRole().checkCardDefenceState(cardId)][duty];
}

void askDutyChange(int cardId, GameRole::Binding duty, Callback<> then) {
  const std::string_view question = dutyQuestion(cardId, duty);
  if (question.empty()) return then();
  CommonDialogLayer::ask(txt(question), std::move(then));
}

DutyCardPicker::DutyCardPicker(CardList cards, GameRole::Binding duty, Callback<int> chosen,
                               std::string closeOpname)
    : Screen("1friend/window2"), m_chosen(std::move(chosen)) {
  bindClose("button_close", std::move(closeOpname));
  ui["label_empty"].setVisible(cards.empty());
  GridView::create(ui["cards"], ui["card"], 2)
      ->show(std::move(cards), [this, duty](const View& cell, const Ref<HeroData>& card, int) {
        CardCell{cell}.show(*card);
        cell["root_pnl"].bindTouch("选择卡牌", [this, duty, id = card->getObjectId()] {
          if (m_chosen) askDutyChange(id, duty, {this, [this, id] { choose(id); }});
        });
      });
}

void DutyCardPicker::choose(int cardId) {
  ui.after("close", 0.1, [this] { close(); });
  // Empties `m_chosen` before it runs, so touches in the 0.1 seconds until the close find no
  // callback.
  std::exchange(m_chosen, {})(cardId);
}

}  // namespace plorx
