// The cards that other players lend.
#include "devserver/families/Aid.h"

#include "devserver/Crowd.h"
#include "devserver/Family.h"
#include "msgcard.pb.h"

namespace plorx::devserver {
namespace {

// Five of about his level.
std::vector<const Person*> lendersOf(Visit& visit) {
  constexpr int kLenders = 5;
  const std::vector<Person>& all = visit.crowd().all();
  const auto peer = std::ranges::min_element(all, {}, [&](const Person& person) {
    return std::abs(person.info.team_level() - visit.role().team_level());
  });
  return visit.crowd().near(peer->power, kLenders);
}

// The first behind his main character.
const MsgCardUnit& cardLentBy(const Person& person) { return person.team.card_list(1); }

void listAidCards(Visit& visit, const MsgReqCard&, MsgAnsCard& answer) {
  for (const Person* lender : lendersOf(visit)) {
    MsgAidCardUnit& aid = *answer.add_aid_card_list();
    aid.set_role_name(lender->info.nick_name());
    *aid.add_card_list() = cardLentBy(*lender);
  }
}

}  // namespace

bool isLent(Visit& visit, int gid, int card) {
  return std::ranges::any_of(lendersOf(visit), [&](const Person* lender) {
    return lender->gid == gid && cardLentBy(*lender).id() == card;
  });
}

void addAid(Rules& rules) { rules.answer(msgType_Card, {14}, listAidCards); }

}  // namespace plorx::devserver
