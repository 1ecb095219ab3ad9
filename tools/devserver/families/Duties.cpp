/*
 * Keeps a list of cards for each duty and moves a card between them, so that it stands in one at
 * most. Other families ask and set duties here, and hear through DutyLost when a card of theirs
 * has gone.
 */
#include "devserver/families/Duties.h"

#include "devserver/Family.h"
#include "msgcard.pb.h"

namespace plorx::devserver {
namespace {

auto& cardsAt(Visit& visit, Duty duty) {
  MsgMutexCardInfo& record = *visit.state<MsgAnsCard>().mutable_mutex_card_info();
  // Duty::none has no list and would end up with the adventurers, so callers sort it out first.
  if (duty == Duty::aid) return *record.mutable_aid_list();
  return duty == Duty::guard ? *record.mutable_cave_list() : *record.mutable_risk_list();
}

void cardChanged(Visit& visit, const ItemChanged& card) {
  if (card.type != ITEM_TYPE_CARD || card.change > 0) return;
  const Duty duty = dutyOf(visit, card.item);
  // setDuty raises nothing for none, so the duty is read before and the loss raised here.
  setDuty(visit, card.item, Duty::none);
  if (duty != Duty::none) visit.raise(DutyLost{card.item, duty});
}

}  // namespace

Duty dutyOf(Visit& visit, int card) {
  for (const Duty duty : {Duty::aid, Duty::guard, Duty::adventure}) {
    if (contains(cardsAt(visit, duty), card)) return duty;
  }
  return Duty::none;
}

void setDuty(Visit& visit, int card, Duty duty) {
  const Duty old = dutyOf(visit, card);
  if (old == duty) return;
  if (old != Duty::none) removeFrom(cardsAt(visit, old), [card](int id) { return id == card; });
  if (duty == Duty::none) return;
  cardsAt(visit, duty).Add(card);
  if (old != Duty::none) visit.raise(DutyLost{card, old});
}

const MsgMutexCardInfo& dutiesOf(Visit& visit) {
  return visit.state<MsgAnsCard>().mutex_card_info();
}

void addDuties(Rules& rules) { rules.on<ItemChanged>(cardChanged); }

}  // namespace plorx::devserver
