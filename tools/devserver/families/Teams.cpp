// The campaign's team, and what all modes do with theirs. The cards that the login tells of the
// other modes' teams stand in state<MsgAnsMatrix>().team_info().
#include "devserver/families/Teams.h"

#include <set>

#include "devserver/families/Aid.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Treasures.h"
#include "devserver/Family.h"
#include "msgmatrix.pb.h"
#include "msgtrump.pb.h"
#include "records/HeroData.h"

namespace plorx::devserver {
namespace {

// These numbers, like the named errorcodes, are what a refused request is answered with.
constexpr int kTeamSize = 5;
constexpr int kNoSuchCard = 320, kTreasureNotActive = 351, kNoCardInTeam = 508;

// An empty team has its own code, so it is tested before the rest. The set drops repeated ids: {7,
// 7, 9} leaves two against three cards, and the team is refused.
void checkShape(const std::vector<int>& cards) {
  need(!cards.empty(), kNoCardInTeam);
  need(cards.size() <= kTeamSize && std::set(cards.begin(), cards.end()).size() == cards.size(),
       errorcodes::ERROR_PARAM_VALUE_INVALID);
}

// Null stands both for an id without an entry and for a treasure that is not active yet, so
// callers need one test for either case.
const MsgTrumpUnit* activeTreasure(Visit& visit, int id) {
  const MsgTrumpUnit* treasure = treasureOf(visit, id);
  return treasure && treasure->is_active() ? treasure : nullptr;
}

// An id of zero or less means a team without a treasure and passes without a lookup.
void checkTreasure(Visit& visit, int id) {
  need(id <= 0 || activeTreasure(visit, id), kTreasureNotActive);
}

// The campaign's team must be written before campaignTeam is called, because that reads it back
// from the state. The list in team_info so gets the player's own cards only, and a friend's card
// stays in matrix_info alone.
void store(Visit& visit, const MsgMatrixInfo& team) {
  MsgAnsMatrix& teams = visit.state<MsgAnsMatrix>();
  *teams.mutable_matrix_info() = team;
  *teams.mutable_team_info()->mutable_instance_attack() = campaignTeam(visit).card_list();
}

// Replaces the whole stored team, so a charm chosen earlier is gone afterwards.
void storeBestTeam(Visit& visit) {
  const MsgCopyTeam best = bestTeam(visit);
  MsgMatrixInfo team;
  for (const int card : best.card_list()) {
    MsgMatrixUnit& unit = *team.add_matrix_list();
    // campaignTeam keeps only the units that bear the player's own gid; without it the card would
    // be taken for a lent one.
    unit.set_gid(visit.gid());
    unit.set_card_id(card);
  }
  team.set_trump_id(best.trump_id());
  store(visit, team);
}

// Every check stands before the first change to the stored team. A card is looked up among the
// player's own or among the lent ones, depending on whose gid its unit bears.
void saveTeam(Visit& visit, const MsgReqMatrix& request, MsgAnsMatrix& answer) {
  std::vector<int> cards;
  int lent = 0;
  for (const MsgMatrixUnit& unit : request.matrix_list()) {
    cards.push_back(unit.card_id());
    const bool own = unit.gid() == visit.gid();
    need(own ? ownedCard(visit, unit.card_id()) != nullptr
             : isLent(visit, unit.gid(), unit.card_id()),
         kNoSuchCard);
    // Adds one for each card of somebody else; line by line this gives the number that is limited
    // to one below.
    lent += !own;
  }
  checkShape(cards);
  checkTreasure(visit, request.trump_id());
  need(lent <= 1, errorcodes::ERROR_PARAM_VALUE_INVALID);
  if (lent > 0) visit.did(deed::aidCardUsed);

  // Starts from the saved team, so that the charm stays when the request names none. The cards and
  // the treasure are always replaced, and a treasure id of 0 takes the treasure out.
  MsgMatrixInfo team = visit.state<MsgAnsMatrix>().matrix_info();
  *team.mutable_matrix_list() = request.matrix_list();
  team.set_trump_id(request.trump_id());
  if (request.has_charm_id()) team.set_charm_id(request.charm_id());
  store(visit, team);
  // Without team_info: the client has a friend's card in its team, which that would take out.
  *answer.mutable_matrix_info() = team;
}

void showTeam(Visit& visit, const MsgReqMatrix&, MsgAnsMatrix& answer) {
  *answer.mutable_matrix_info() = visit.state<MsgAnsMatrix>().matrix_info();
}

// The main card's id changes with the character's element, and each stored team still names the
// old one. Both forms of storage have to follow, or the teams would point to a card that is no
// longer there.
void followMainCard(Visit& visit, const MainCardChanged& main) {
  MsgAnsMatrix& saved = visit.state<MsgAnsMatrix>();
  for (MsgMatrixUnit& unit : *saved.mutable_matrix_info()->mutable_matrix_list()) {
    // A friend's lent card can have the same id as the player's old main card, so the gid is
    // compared too and the lent one stays as it is.
    if (unit.gid() == visit.gid() && unit.card_id() == main.from) unit.set_card_id(main.to);
  }
  MsgCommTeamList& teams = *saved.mutable_team_info();
  // These lists hold bare card ids without a gid, so replacing the number is enough. A new mode
  // with a list of its own in team_info has to be added here.
  for (auto* cards :
       {teams.mutable_instance_attack(), teams.mutable_arena_attack(), teams.mutable_arena_defend(),
        teams.mutable_activity_attack(), teams.mutable_mountain_attack(),
        teams.mutable_reave_attack(), teams.mutable_explore_attack()}) {
    std::ranges::replace(*cards, main.from, main.to);
  }
  for (MsgCommTeamInfo& camp : *teams.mutable_goddess_team()) {
    std::ranges::replace(*camp.mutable_team_card(), main.from, main.to);
  }
}

}  // namespace

// A MsgCopyTeam names cards by id alone, so unlike saveTeam this has no room for a lent card: each
// one must be the player's own.
void checkTeam(Visit& visit, const MsgCopyTeam& team) {
  checkShape({team.card_list().begin(), team.card_list().end()});
  for (const int card : team.card_list()) need(ownedCard(visit, card), kNoSuchCard);
  checkTreasure(visit, team.trump_id());
}

// Cards that are no longer owned are left out, so the result can be shorter than the stored team,
// or empty.
MsgCommTeam fullTeam(Visit& visit, const MsgCopyTeam& team) {
  MsgCommTeam full;
  for (const int id : team.card_list()) {
    // The team may have been saved before a change of element.
    const MsgCardUnit* card =
        id > 0 && id <= kLastProtagonist ? &mainCard(visit) : ownedCard(visit, id);
    if (card) *full.add_card_list() = *card;
  }
  // The fight mark is set on the copy in the result; the player's own entry keeps its mark.
  if (const MsgTrumpUnit* treasure = activeTreasure(visit, team.trump_id())) {
    (*full.add_trump_list() = *treasure).set_is_fight(1);
  }
  return full;
}

int powerOf(const MsgCommTeam& team) {
  int power = 0;
  for (const MsgCardUnit& card : team.card_list()) power += card.fighting();
  for (const MsgTrumpUnit& treasure : team.trump_list()) power += treasure.fighting();
  return power;
}

// The main card takes the first place whatever its power. Five strongest are asked for because it
// may be among them: then four others remain, and if it is not, the size check stops after four.
MsgCopyTeam bestTeam(Visit& visit) {
  MsgCopyTeam team;
  team.add_card_list(mainCard(visit).id());
  for (const MsgCardUnit* card : strongestCards(visit, kTeamSize)) {
    if (card->id() != team.card_list(0) && team.card_list_size() < kTeamSize) {
      team.add_card_list(card->id());
    }
  }
  // Starting below zero lets an active treasure with a power of 0 be chosen too. Of two equal ones
  // the first in the list stays, and with none active the id remains 0, which checkTreasure
  // accepts.
  int best = -1;
  for (const MsgTrumpUnit& treasure : visit.state<MsgAnsTrump>().trump_info().trump_list()) {
    if (!treasure.is_active() || treasure.fighting() <= best) continue;
    best = treasure.fighting();
    team.set_trump_id(treasure.id());
  }
  return team;
}

// With card levels 20, 18, 15, 12 and 10 the average is 15 and the reach 18. At team level 25 the
// enemies get 18, at team level 16 they get 16, and a mode that opens at 20 gives 20 in both
// cases.
int fairLevel(Visit& visit, int opening) {
  constexpr int kAhead = 3;
  const MsgCommTeam team = fullTeam(visit, bestTeam(visit));
  int levels = 0;
  for (const MsgCardUnit& card : team.card_list()) levels += card.level();
  // Rounds down. bestTeam puts in the main card first, so there is a card to divide by.
  const int reached = levels / team.card_list_size() + kAhead;
  return std::max(opening, std::min(visit.role().team_level(), reached));
}

// Only the cards decide: a choice with a treasure but no card counts as none, and its treasure is
// not kept.
MsgCopyTeam chosenOrBest(Visit& visit, const MsgCopyTeam& chosen) {
  return chosen.card_list().empty() ? bestTeam(visit) : chosen;
}

// Leaves out a lent card, so a saved team of five can come back with four, and one that held
// nothing but a friend's card comes back empty.
MsgCopyTeam campaignTeam(Visit& visit) {
  const MsgMatrixInfo& saved = visit.state<MsgAnsMatrix>().matrix_info();
  MsgCopyTeam team;
  for (const MsgMatrixUnit& unit : saved.matrix_list()) {
    if (unit.gid() == visit.gid()) team.add_card_list(unit.card_id());
  }
  team.set_trump_id(saved.trump_id());
  team.set_charm_id(saved.charm_id());
  return team;
}

void addTeams(Rules& rules) {
  rules.answer(msgType_Matrix, {1}, showTeam);
  rules.answer(msgType_Matrix, {2}, saveTeam);
  rules.tellState(msgType_Matrix, {3});
  rules.on<MainCardChanged>(followMainCard);
  rules.on<NewRole>(storeBestTeam);
  rules.on<VeteranPlayed>(storeBestTeam);
}

}  // namespace plorx::devserver
