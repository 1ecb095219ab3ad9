/*
 * Keeps two lists of card records: one built from the table of owned cards, one from the unit
 * table for heroes that the player lacks. A full rebuild fills the owned list first, because the
 * second list leaves out whatever the first one holds. A single changed card takes the shorter way
 * of a refresh, which touches its own record and moves a new card from one list to the other.
 * Searches, counts and sums walk the owned list, while the ordering functions at the end work on
 * whatever list the caller hands in.
 */
#include "player/CardDataManager.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <numeric>

#include "player/GameRole.h"
#include "player/TeamSettings.h"
#include "records/HeroData.h"
#include "runtime/Bounded.h"
#include "runtime/Profiler.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Stores.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/Rows.h"

namespace plorx {
namespace {

auto hasId(int cardId) {
  return [cardId](const Ref<HeroData>& card) { return card->getObjectId() == cardId; };
}

// Greatest value first, but only an activated card is moved forward. With a=5, b=5, c=7 the first
// round swaps a and c, which leaves c, b, a: the equal ones have changed places. A stable sort
// would give another order.
template <class Key>
void exchangeSort(CardList& cards, Key key) {
  for (size_t p = 0; p < cards.size(); ++p) {
    for (size_t q = p + 1; q < cards.size(); ++q) {
      const bool forward = cards[q]->getCardIsActivate() &&
                           std::invoke(key, *cards[q]) > std::invoke(key, *cards[p]);
      if (forward) std::swap(cards[p], cards[q]);
    }
  }
}

}  // namespace

CardDataManager& CardDataManager::sharedManager() {
  return ScriptMgr::current().get<CardDataManager>();
}

void CardDataManager::resetMyTeamArray() {
  // The old list lives on in `before` until the end, so that its records can be found by id while
  // the member fills up from empty.
  const CardList before = std::exchange(MyTeamArray, {});
  const QKCSVFile& owned = GameData::getInstance().getKapaiBaoCSVFile();
  for (int row = 0; row < owned.getRows(); ++row) {
    const int id = cellWhole(owned.getData(row, KPB_Id));
    // Teams hold the records, so a card that stays keeps its own.
    const auto kept = std::ranges::find_if(before, hasId(id));
    // Read again in place: whoever holds this record sees the new values without being told.
    if (kept != before.end()) (*kept)->readKapaiBao();
    add(kept != before.end() ? *kept : HeroData::create(id));
  }
  // Must follow the loop above, since it asks the owned list which heroes to leave out.
  Profiler::getInstance().script_profiler_func("cards not owned", [this] { resetNotActive(); });
}

// Every record enters the owned list here, so a new protagonist also reaches the role and the
// teams. The role's pointer is set before setZhuJueWuxing, which writes element and name through
// it and does nothing while it is null.
void CardDataManager::add(const Ref<HeroData>& card) {
  if (!card) return;
  MyTeamArray.push_back(card);
  if (!card->isProtagonist()) return;
  GameRole::getRole().zhujue = card;
  levelReadyDataManager::getInstance().replaceProtagonist(card);
  GameRole::getRole().setZhuJueWuxing();
}

// A known card keeps its record and its place in the list; only an unknown one goes through add
// and leaves the list of heroes not owned.
void CardDataManager::refreshCard(int cardId) {
  if (HeroData* card = getKaPaiById(cardId)) return card->readKapaiBao();
  add(HeroData::create(cardId));
  std::erase_if(NotActiveArray, hasId(cardId));
}

void CardDataManager::resetNotActive() {
  NotActiveArray.clear();
  const QKCSVFile& units = GameData::getInstance().getKapaiJiChuCSVFile();
  for (int row = 0; row < units.getRows(); ++row) {
    const int id = cellWhole(units.getData(row, KPJC_Id));
    // Both bounds are exclusive: protagonists up to kLastProtagonist and ids from ENEMY_TYPE_MIN
    // on are no heroes to be won.
    if (id <= kLastProtagonist || id >= ENEMY_TYPE_MIN || getKaPaiById(id)) continue;
    if (Ref<HeroData> card = HeroData::createForNotActive(id)) {
      NotActiveArray.push_back(std::move(card));
    }
  }
}

// The result is a list of its own that shares the records, so a caller may sort it without
// disturbing the order of the owned cards.
CardList CardDataManager::usable() const {
  CardList cards;
  std::ranges::copy_if(MyTeamArray, std::back_inserter(cards), [](const Ref<HeroData>& card) {
    return card->getCardIsActivate() && isInPlay(*card);
  });
  return cards;
}

// The pointer owns nothing; wrap it in a Ref to keep the card beyond the next rebuild.
HeroData* CardDataManager::getKaPaiById(int cardId) const {
  const auto found = std::ranges::find_if(MyTeamArray, hasId(cardId));
  return found == MyTeamArray.end() ? nullptr : found->get();
}

int CardDataManager::getHeroIsGetLength() const {
  return static_cast<int>(std::ranges::count_if(
      MyTeamArray, [](const Ref<HeroData>& card) { return card->getCardIsActivate(); }));
}

int CardDataManager::getAllOwnCardFight() const {
  return std::accumulate(
      MyTeamArray.begin(), MyTeamArray.end(), 0,
      [](int sum, const Ref<HeroData>& card) { return boundedSum(sum, card->fight); });
}

// At the team's level a potion can still fill the bar. With a team of 30, a card of 30 with 400 of
// 500 experience may drink, one with 500 of 500 or of level 31 may not.
bool CardDataManager::IsCanUseJingYanYaoShui(const HeroData& card) const {
  const int teamLevel = GameRole::getRole().teamLevel;
  if (card.heroLevel >= KP_MAX_LEVEL) return false;
  return card.heroLevel < teamLevel ||
         (card.heroLevel == teamLevel && card.JingYan < card.JingYanShenJi);
}

void CardDataManager::clearCardCaveIndex() {
  for (const Ref<HeroData>& card : MyTeamArray) card->m_caveIndex = 0;
}

void CardDataManager::clearMountainCardState() {
  for (const Ref<HeroData>& card : MyTeamArray) card->m_mountain_state = false;
}

bool isInPlay(const HeroData& card) { return unitRow(card.getObjectId()).whole(KPJC_ITV) != 0; }

void orderMyTeamByLevel(CardList& cards) { exchangeSort(cards, &HeroData::heroLevel); }
void orderMyTeamByFighting(CardList& cards) { exchangeSort(cards, &HeroData::fight); }
void orderMyTeamByAttackDistance(CardList& cards) {
  exchangeSort(cards, &HeroData::getAttrAttackRange);
}

// Lowest position first; cards with the same position keep their order.
void ordermyTeamByPositionSequence(CardList& cards) {
  std::ranges::stable_sort(cards, {},
                           [](const Ref<HeroData>& card) { return card->positionSequence; });
}

void orderMyTeamByCardLevelandFight(CardList& cards) {
  if (cards.size() < 2) return;
  const auto leader =
      std::ranges::find_if(cards, [](const Ref<HeroData>& card) { return card->isProtagonist(); });
  // A copy of the reference, taken before the erase makes the iterator invalid and drops the
  // list's hold on the record.
  const Ref<HeroData> protagonist = leader == cards.end() ? nullptr : *leader;
  if (protagonist) cards.erase(leader);
  orderMyTeamByFighting(cards);
  // Level comes last because the later pass decides the final order.
  orderMyTeamByLevel(cards);
  if (protagonist) cards.insert(cards.begin(), protagonist);
}

}  // namespace plorx
