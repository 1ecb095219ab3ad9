// Affinities, the name book and the change of element: what strengthens cards from outside.
#include "devserver/families/Cards.h"
#include "devserver/families/Role.h"
#include "devserver/Family.h"
#include "msgcard.pb.h"
#include "msgchange.pb.h"
#include "msgfriendship.pb.h"
#include "msgnamebook.pb.h"
#include "player/CardGrowth.h"
#include "tables/Attributes.h"
#include "tables/columns/Cards.h"
#include "tables/columns/Units.h"

namespace plorx::devserver {
namespace {

using namespace errorcodes;
// raiseAffinity refuses with the first when either card of the pair is not owned, with the second
// when the table has no row for the next level.
constexpr int kNoSuchCard = 320, kAffinityAtTop = 1990;

// --- affinities: each strengthens its main card ---

auto& affinitiesOf(Visit& visit) {
  return *visit.state<MsgAnsFriendship>().mutable_friendship_list();
}
Row pairOf(Visit& visit, int id) {
  return visit.tables().getFriendshipCSVFile().getRowDataByKey(id);
}
Row affinityLevel(Visit& visit, int level) {
  return visit.tables().getFriendshipUpCSVFile().getRowDataByKey(level);
}

// Gives a reference into the stored list, so set_level on it changes the player's state. An entry
// added here has level 0, and addAffinityGains adds nothing for it.
MsgFriendshipInfo& affinityOf(Visit& visit, int id) {
  if (auto* known = findIn(affinitiesOf(visit), &MsgFriendshipInfo::id, id)) return *known;
  MsgFriendshipInfo& added = *affinitiesOf(visit).Add();
  added.set_id(id);
  return added;
}

void raiseAffinity(Visit& visit, const MsgReqFriendship& request, MsgAnsFriendship& answer) {
  const Row pair = pairOf(visit, request.id());
  MsgCardUnit *main = ownedCard(visit, pair.whole(ZHU_KA_PAI)),
              *second = ownedCard(visit, pair.whole(FU_KA_PAI));
  need(main && second, kNoSuchCard);
  MsgFriendshipInfo& affinity = affinityOf(visit, request.id());
  const Row next = affinityLevel(visit, affinity.level() + 1);
  need(bool(next), kAffinityAtTop);
  // The lower of the two stages decides: with stages 4 and 2, a level that needs 3 is refused.
  need(std::min(main->stage(), second->stage()) >= next.whole(QYUP_NEED_STAGE),
       ERROR_FRIENDSHIP_STAGE_LESS);
  visit.take(kSilver, next.whole(QYUP_MONEY), ERROR_FRIENDSHIP_SILVER_LESS);
  visit.take({{soulItemOf(visit.tables(), main->id()), next.whole(QYUP_MAIN)},
              {soulItemOf(visit.tables(), second->id()), next.whole(QYUP_SECOND)}});
  // Stored before the card is remade, since addAffinityGains reads the level from the state. Only
  // the main card is remade, as the second gains nothing.
  affinity.set_level(affinity.level() + 1);
  remakeCard(visit, *main);
  *answer.add_friendship_list() = affinity;
}

// Each level's row holds only its own increment, so an affinity at level 3 adds rows 1, 2 and 3.
// Rows that name the same attribute add up.
void addAffinityGains(Visit& visit, const CardRemade& remade) {
  for (const MsgFriendshipInfo& affinity : affinitiesOf(visit)) {
    if (pairOf(visit, affinity.id()).whole(ZHU_KA_PAI) != remade.card) continue;
    for (int level = 1; level <= affinity.level(); ++level) {
      const Row row = affinityLevel(visit, level);
      remade.gains[row.whole(QYUP_ATTR)] += row.whole(QYUP_ATTR_VALUE);
    }
  }
}

// --- the name book: it strengthens all ---

constexpr int kPointsOfStage = 5;

int& pointsOf(Visit& visit) { return visit.number("nameBook.points"); }
// A count without a row gives an empty Row, which tests false. That ends training at the last row
// and lets the order in addBonds refuse a bad number.
Row bookRow(Visit& visit, int points) {
  return visit.tables().get_card_name_book_conf_CSVFile().getRowData(points).value_or(Row());
}

void answerBook(Visit& visit, const MsgReqNameBook& request, MsgAnsNameBook& answer) {
  constexpr int kTrain = 2;
  const Row now = bookRow(visit, pointsOf(visit));
  // Price and gain both come from the row of the points held now, not from the row being reached.
  const int item = now.whole(NAME_BOOK_UP_ITEM_ID), count = now.whole(NAME_BOOK_UP_ITEM_NUM);
  // What cannot be trained is no refusal: the answer tells the old place.
  if (request.opt() == kTrain && bookRow(visit, pointsOf(visit) + 1) &&
      visit.amount(item) >= count) {
    visit.take(item, count);
    visit.award(now.items(NAME_BOOK_GAIN_ITEM_ID, 1), answer.mutable_gain_item_list());
    // Must precede the remaking: addBookGains looks up its row by this count.
    ++pointsOf(visit);
    remakeAllCards(visit);
  }
  const int points = pointsOf(visit);
  // Points count from 1 within a stage of five, hence the rounding up: 15 gives level 3, place 5,
  // and 16 gives level 4, place 1. With 0 points both are 0.
  answer.mutable_name_book_info()->set_main_level((points + kPointsOfStage - 1) / kPointsOfStage);
  answer.mutable_name_book_info()->set_sub_level(points == 0 ? 0
                                                             : (points - 1) % kPointsOfStage + 1);
}

// Unlike the affinity rows, a book row already holds the sum up to its point, so one row is
// enough. No card is filtered out.
void addBookGains(Visit& visit, const CardRemade& remade) {
  const Row totals = bookRow(visit, pointsOf(visit));
  // The five columns must follow one another in the same order as the attributes in the loop.
  int column = NAME_BOOK_PHYSICAL_ATTACKS_LEVEL;
  for (const int attribute :
       {ENM_ATTR_PHY_ATK, ENM_ATTR_MAG_ATK, ENM_ATTR_PHY_DEF, ENM_ATTR_MAG_DEF, ENM_ATTR_HP}) {
    remade.gains[attribute] += totals.whole(column++);
  }
}

// --- elements: the main character has grown alike in all ---

constexpr int kElements = 5;

// Stage, element level and skill levels are the current main card's for all five entries. Only the
// skill ids differ, read from the card of that element and the role's sex.
void listElements(Visit& visit, const MsgReqChange&, MsgAnsChange& answer) {
  const MsgCardUnit& card = mainCard(visit);
  for (int element = 1; element <= kElements; ++element) {
    MsgElementUnit& entry = *answer.add_element_list();
    entry.set_element(element);
    entry.set_stage(card.stage());
    entry.set_element_level(card.element_level());
    const Row unit = visit.tables().getKapaiJiChuCSVFile().getRowDataByKey(
        mainCardOf(element, visit.role().is_male()));
    for (int slot = 0; slot < kRaisableSkills; ++slot) {
      MsgElementSkill& skill = *entry.add_skill_list();
      skill.set_skill_id(unit.whole(KPJC_JNId1 + slot));
      skill.set_skill_level(card.skill_list(slot).level());
    }
  }
}

void changeElement(Visit& visit, const MsgReqChange& request, MsgAnsChange& answer) {
  constexpr int kPrice = 20000, kAllCards = 1;
  // The old card's id is read before the role's element changes, because replaceMainCard needs it
  // afterwards.
  const int element = request.element(), oldCard = mainCard(visit).id();
  need(element >= 1 && element <= kElements && element != visit.role().element(),
       RET_INVALID_PARAM);
  visit.take(kSilver, kPrice);
  visit.role().set_element(element);
  replaceMainCard(visit, oldCard);
  answer.set_element(element);
  listElements(visit, request, answer);
  // Only a full list makes the client forget the old one.
  MsgAnsCard cards = visit.state<MsgAnsCard>();
  // Set on a copy, so the stored card state keeps its own opt.
  cards.set_opt(kAllCards);
  visit.also(msgType_Card, cards);
}

// One affinity before a new grade, one on its way; and a book that ends a stage with its next
// point.
void beginBonds(Visit& visit) {
  constexpr int kCinnabar = 22022;
  pointsOf(visit) = 14;
  visit.give(kCinnabar, 12);
  for (const auto& [id, level] : {std::pair{1, 6}, {2, 2}}) {
    affinityOf(visit, id).set_level(level);
    visit.give(soulItemOf(visit.tables(), pairOf(visit, id).whole(ZHU_KA_PAI)), 60);
  }
}

}  // namespace

// Affinities and the name book keep only levels and points in the state; their two CardRemade
// handlers turn these into attributes. Whatever changes a level or the points must therefore
// remake the cards concerned afterwards.
void addBonds(Rules& rules) {
  rules.tellState(msgType_Friendship, {1});
  rules.answer(msgType_Friendship, {2}, raiseAffinity);
  rules.answer(msgType_NameBook, answerBook);
  rules.answer(msgType_Change, {1}, changeElement);
  rules.answer(msgType_Change, {5}, listElements);
  rules.on<CardRemade>(addAffinityGains);
  rules.on<CardRemade>(addBookGains);
  rules.order(msgType_NameBook,
              {"点数    设定量劫名册的进度", 1, [](Visit& visit, Rules::Arguments points) {
                 need(bool(bookRow(visit, points[0])), RET_INVALID_PARAM);
                 pointsOf(visit) = points[0];
                 remakeAllCards(visit);
               }});
  // beginBonds only writes state, so one remaking after it covers both the book and the
  // affinities.
  rules.on<VeteranPlayed>([](Visit& visit) {
    beginBonds(visit);
    remakeAllCards(visit);
  });
}

}  // namespace plorx::devserver
