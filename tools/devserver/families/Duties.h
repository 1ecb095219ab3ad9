#pragma once

class MsgMutexCardInfo;

namespace plorx::devserver {

class Visit;

// A card does one of these at a time.
enum class Duty { none, aid, guard, adventure };

// Raised when a card is called away from its duty to another. The family of the old one takes it
// out of its own record, and tells the client where that is needed.
struct DutyLost {
  int card;
  Duty duty;
};

Duty dutyOf(Visit& visit, int card);
// Duty::none sets the card free, and raises nothing.
void setDuty(Visit& visit, int card, Duty duty);
// For the mutex_card_info of an answer.
const MsgMutexCardInfo& dutiesOf(Visit& visit);

}  // namespace plorx::devserver
