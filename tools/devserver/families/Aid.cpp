// The cards that the player and his friends lend one another.
#include "devserver/families/Aid.h"

#include "devserver/Crowd.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Duties.h"
#include "devserver/families/Friends.h"
#include "devserver/Family.h"
#include "msgcard.pb.h"

namespace plorx::devserver {
namespace {

enum Opt { kInfo = 11, kPlace, kCollect, kOfFriends };
constexpr int kVipTooLow = 26, kNoSuchCard = 320;
constexpr int kUsesADay = 20, kSilverOfAUse = 500, kLastMainCard = 10;

// Either level opens a place.
constexpr struct {
  int vip, level;
} kPlaces[] = {{0, 0}, {1, 50}, {5, 80}};

// Resize fills missing places with 0, the mark of an empty place, and leaves kept cards alone, so
// that card_list(index) is valid from the first call.
MsgAidCardInfo& infoOf(Visit& visit) {
  MsgAidCardInfo& info = visit.kept<MsgAidCardInfo>("aid.info");
  info.mutable_card_list()->Resize(std::size(kPlaces), 0);
  return info;
}

// Each lent card is borrowed once an hour, but for the small hours, when its borrowers sleep. The
// uses of each day count, whenever he looks.
void earn(Visit& visit) {
  constexpr int kMorning = 4 * kHour;
  MsgAidCardInfo& info = infoOf(visit);
  const auto lent =
      static_cast<int>(std::ranges::count_if(info.card_list(), [](int card) { return card != 0; }));
  // The start of the hour now running. Only whole hours are paid, and the rest stays in it for the
  // next call: from 10:00 to 12:30, two lent cards bring 4 uses and 2000 silver, and it then
  // stands at 12:00.
  int &since = visit.since("aid.since"), &day = visit.number("aid.day");
  int& used = visit.number("aid.used");
  const auto usedOn = [&](int time) -> int& {
    if (std::exchange(day, dayOf(time)) != dayOf(time)) used = 0;
    return used;
  };
  // Hours without a lent card must not be paid later, so the first card lent starts a fresh hour.
  if (lent == 0) since = visit.now;
  while (since + kHour <= visit.now) {
    since += kHour;
    if (secondOfDay(since) < kMorning) continue;
    // With three cards lent, six hours bring 18 uses and the seventh only 2.
    const int uses = std::min(lent, kUsesADay - usedOn(since));
    used += uses;
    info.set_silver(info.silver() + uses * kSilverOfAUse);
  }
  // Also clears the count of an earlier day when no hour was paid in this call.
  info.set_aid_times(usedOn(visit.now));
  info.set_total_times(kUsesADay);
}

// The hours until now are paid first, while the card still counts among the lent ones.
void vacate(Visit& visit, int card) {
  earn(visit);
  std::ranges::replace(*infoOf(visit).mutable_card_list(), card, 0);
}

void tell(Visit& visit, const MsgReqCard&, MsgAnsCard& answer) {
  earn(visit);
  *answer.mutable_aid_card_info() = infoOf(visit);
}

void place(Visit& visit, const MsgReqCard& request, MsgAnsCard& answer) {
  const int index = request.position() - 1, card = request.card_id();
  need(index >= 0 && index < std::ssize(kPlaces), errorcodes::ERROR_PARAM_VALUE_INVALID);
  // Paid before any place changes, since earn applies the present number of cards to all the time
  // since its last call.
  earn(visit);
  if (const int old = infoOf(visit).card_list(index)) setDuty(visit, old, Duty::none);
  // Card 0 only empties the place.
  if (card != 0) {
    need(visit.role().vip_level() >= kPlaces[index].vip ||
             visit.role().team_level() >= kPlaces[index].level,
         kVipTooLow);
    need(card > kLastMainCard && ownedCard(visit, card), kNoSuchCard);
    // A card that moves from one place to another leaves the old one first, so that it is not
    // counted twice. The new place is filled after this, or it would be cleared as well.
    vacate(visit, card);
    setDuty(visit, card, Duty::aid);
  }
  infoOf(visit).set_card_list(index, card);
  tell(visit, request, answer);
  *answer.mutable_mutex_card_info() = dutiesOf(visit);
}

void collect(Visit& visit, const MsgReqCard& request, MsgAnsCard& answer) {
  // aidSilver pays the hours until now, so this must come before the silver is set to 0.
  if (const int silver = aidSilver(visit)) visit.give(kSilver, silver);
  infoOf(visit).set_silver(0);
  tell(visit, request, answer);
}

// The first behind his main character.
const MsgCardUnit& cardLentBy(const Person& person) { return person.team.card_list(1); }

void listAidCards(Visit& visit, const MsgReqCard&, MsgAnsCard& answer) {
  for (const Person* lender : friendsOf(visit)) {
    MsgAidCardUnit& aid = *answer.add_aid_card_list();
    aid.set_role_name(lender->info.nick_name());
    *aid.add_card_list() = cardLentBy(*lender);
  }
}

}  // namespace

// Tests the same card that listAidCards shows, so the two must go on using cardLentBy.
bool isLent(Visit& visit, int gid, int card) {
  return std::ranges::any_of(friendsOf(visit), [&](const Person* lender) {
    return lender->gid == gid && cardLentBy(*lender).id() == card;
  });
}

int aidSilver(Visit& visit) {
  earn(visit);
  return infoOf(visit).silver();
}

void addAid(Rules& rules) {
  rules.answer(msgType_Card, {kInfo}, tell);
  rules.answer(msgType_Card, {kPlace}, place);
  rules.answer(msgType_Card, {kCollect}, collect);
  rules.answer(msgType_Card, {kOfFriends}, listAidCards);
  // A card that loses this duty elsewhere leaves its place here too, with its hours paid.
  rules.on<DutyLost>([](Visit& visit, const DutyLost& lost) {
    if (lost.duty == Duty::aid) vacate(visit, lost.card);
  });
}

}  // namespace plorx::devserver
