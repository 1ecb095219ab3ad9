#pragma once

#include <string>
#include <string_view>

#include "player/CardDataManager.h"
#include "player/GameRole.h"
#include "widgets/Screen.h"

namespace plorx {

// Who may be sent to aid friends or on the adventure: all cards but the protagonist.
CardList dutyCards();
// A card aids friends, guards a cave or is on the adventure, one at a time. The name of the
// question before it is called away to `duty`; empty when it is free or has that duty already.
std::string_view dutyQuestion(int cardId, GameRole::Binding duty);
// Asks that question, or calls at once when there is none.
void askDutyChange(int cardId, GameRole::Binding duty, Callback<> then);

// The choice of one of these cards for a duty. It calls once, with the card's id, and then goes.
class DutyCardPicker : public Screen {
 public:
  DutyCardPicker(CardList cards, GameRole::Binding duty, Callback<int> chosen,
                 std::string closeOpname);

 private:
  void choose(int cardId);

  Callback<int> m_chosen;
};

}  // namespace plorx
