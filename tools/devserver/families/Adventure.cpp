// The card that is away meets something every ten minutes.
#include "devserver/Dice.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Duties.h"
#include "devserver/Family.h"
#include "msgrisk.pb.h"
#include "tables/columns/Modes.h"

namespace plorx::devserver {
namespace {

// Lets one card go on an adventure and works out its events when somebody asks, not as they
// happen. A request first catches up on the time gone by, then sends a card or harvests, and then
// tells the whole state. The finds gather in the kept answer until they are harvested, even if the
// card is called away; in that case the client hears of it when the rule has settled.
enum Opt { kInfo = 1, kSend, kHarvest };
enum Result { kFailed, kSucceeded, kCollected };
constexpr int kNoSuchCard = 320;
constexpr int kInterval = 10 * kMinute;
constexpr int kEventsKept = 40, kItemsOfEvent = 3;
constexpr ItemCount kRarestFind{20000, 1};

MsgAnsRisk& adventureOf(Visit& visit) { return visit.state<MsgAnsRisk>(); }

// Keeps one entry per item: a find of an item already there raises its number.
void addFind(Visit& visit, ItemCount find) {
  auto& finds = *adventureOf(visit).mutable_will_item_list();
  MsgItemUnit* same = findIn(finds, &MsgItemUnit::item_id, find.id);
  if (!same) return visit.show({find}, &finds);
  same->set_item_num(same->item_num() + find.count);
}

// All that has happened since it was last asked for, the newest first.
void catchUp(Visit& visit) {
  MsgAnsRisk& adventure = adventureOf(visit);
  if (adventure.card() == 0) return;
  std::vector<Row> events = rowsOf(visit.tables().getCaveRiskCSVFile());
  std::erase_if(events, [](const Row& row) { return row.whole(0) == 0; });
  auto& log = *adventure.mutable_risk_list();
  int& last = visit.since("adventure.last");
  // One event for each full interval. After 25 minutes there are two, and the remaining 5 count
  // towards the next, since the time moves on by intervals and not to now.
  while (last + kInterval <= visit.now) {
    // Seeded with the player and the time of the event, so the outcome does not depend on when he
    // asks.
    Dice dice({visit.gid(), last += kInterval});
    const Row row = dice.pick(events);
    // Three events in four succeed.
    const bool won = dice.roll(4) > 0;
    MsgRiskUnit& event = *log.Add();
    event.set_card(adventure.card());
    event.set_event(row.whole(0));
    event.set_result(won ? kSucceeded : kFailed);
    // Moves the new entry from the end to the front. `event` no longer refers to it afterwards, so
    // its fields are set before. The entry dropped below is then the oldest; its finds are kept
    // apart and stay.
    std::rotate(log.begin(), log.end() - 1, log.end());
    if (log.size() > kEventsKept) log.RemoveLast();
    if (!won) continue;
    for (const ItemCount& find : row.items(RISK_item_id_1, kItemsOfEvent)) addFind(visit, find);
  }
}

// The client empties its lists of finds with every answer that has none.
void tell(Visit& visit, MsgAnsRisk& answer) {
  const MsgAnsRisk& adventure = adventureOf(visit);
  answer.set_card(adventure.card());
  *answer.mutable_risk_list() = adventure.risk_list();
  *answer.mutable_will_item_list() = adventure.will_item_list();
  visit.show({kRarestFind}, answer.mutable_will_soul_list());
  *answer.mutable_mutex_card_info() = dutiesOf(visit);
}

void send(Visit& visit, int card) {
  need(ownedCard(visit, card) && card != mainCard(visit).id(), kNoSuchCard);
  const int away = adventureOf(visit).card();
  if (away == card) return;
  // The clock starts when nobody was away. Changing cards keeps it running, so the interval
  // already begun is not lost.
  if (away == 0) visit.number("adventure.last") = visit.now;
  if (away != 0) setDuty(visit, away, Duty::none);
  setDuty(visit, card, Duty::adventure);
  adventureOf(visit).set_card(card);
}

void harvest(Visit& visit, MsgAnsRisk& answer) {
  MsgAnsRisk& adventure = adventureOf(visit);
  // The swap hands the finds to the answer and leaves the kept list empty, so they cannot be
  // harvested twice.
  answer.mutable_item_list()->Swap(adventure.mutable_will_item_list());
  visit.give(answer.item_list());
  for (MsgRiskUnit& event : *adventure.mutable_risk_list()) {
    if (event.result() == kSucceeded) event.set_result(kCollected);
  }
}

void adventure(Visit& visit, const MsgReqRisk& request, MsgAnsRisk& answer) {
  // This has to come before a new card is sent, or the events of the past would be logged under
  // that card.
  catchUp(visit);
  if (request.opt() == kSend) send(visit, request.obj_id());
  if (request.opt() == kHarvest) harvest(visit, answer);
  tell(visit, answer);
}

void calledAway(Visit& visit, const DutyLost& lost) {
  if (lost.duty != Duty::adventure) return;
  // Comes before the card is cleared, because without a card nothing is caught up.
  catchUp(visit);
  adventureOf(visit).set_card(0);
  visit.number("adventure.untold") = 1;
}

// After the rule, when every card has its new duty.
void tellOfReturn(Visit& visit) {
  // Clears the mark as it reads it, so one return is told once.
  if (std::exchange(visit.number("adventure.untold"), 0) == 0) return;
  MsgAnsRisk news;
  news.set_opt(kInfo);
  tell(visit, news);
  visit.also(msgType_Risk, news);
}

}  // namespace

void addAdventure(Rules& rules) {
  rules.answer(msgType_Risk, {kInfo, kSend, kHarvest}, adventure);
  rules.on<DutyLost>(calledAway);
  rules.on<Settling>(tellOfReturn);
}

}  // namespace plorx::devserver
