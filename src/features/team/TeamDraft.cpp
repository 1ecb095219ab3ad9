/*
 * Holds the team while it is being set and decides who may join it. The constructor sends the
 * saved members through the same whyNotPlace() that later taps must pass. place() and remove()
 * keep the members in order and, while cave guards are chosen, also mark the cards themselves.
 * Nothing reaches the stored settings until writeScratch() copies the draft into the scratch slot.
 */
#include "features/team/TeamDraft.h"

#include <algorithm>

#include "features/shop/RuneData.h"
#include "msgshop.pb.h"
#include "player/GameRole.h"
#include "player/Modules.h"
#include "player/TreasureData.h"
#include "records/MagicKeyData.h"
#include "runtime/Bounded.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "widgets/cards/DutyCardPicker.h"

namespace plorx {
namespace {

TeamDraft::Slot::State stateOf(bool allowed, int module) {
  using enum TeamDraft::Slot::State;
  // What the mode forbids is Absent even if its module is open; Locked means allowed but not yet
  // opened.
  return !allowed ? Absent : isModuleOpen(module) ? Open : Locked;
}

int firstTreasure(int stored, bool mayStayEmpty) {
  const TreasureData& treasures = TreasureData::getInstance();
  const MagicKeyData* chosen = treasures.getMagicKeyById(stored);
  // A stored treasure counts only while it is activated. Otherwise the default one steps in, or 0
  // where the slot may stay empty or there is no default.
  if (chosen && chosen->isActivate) return stored;
  chosen = mayStayEmpty ? nullptr : treasures.getDefaultMagicKeyId();
  return chosen ? chosen->getObjectId() : 0;
}

// The one that the mode had last; once that is used up, another that he has.
int firstRune(int stored) {
  const RuneData& runes = RuneData::getInstance();
  if (stored <= 0) return runes.getDefaultRune();
  const auto isLeft = [](int id) {
    const Ref<Rune> rune = GameData::getInstance().getOfudaById(id);
    return rune && rune->o_num > 0;
  };
  if (isLeft(stored)) return stored;
  for (const auto& offered : runes.charm_info().charm_list()) {
    if (isLeft(offered.charm_item().item_id())) return offered.charm_item().item_id();
  }
  // With no rune left at all, the used up one stays in the slot.
  return stored;
}

// Whether `member` leaves the team when `card` comes.
bool givesWay(const HeroData& member, const HeroData& card) {
  return member.isFriendKp && card.isFriendKp;
}

}  // namespace

bool LevelConfig(int kind, int side, ReadySwitch which) {
  constexpr int kSwitches = 4;
  const Row row = GameData::getInstance().getReadyFightConfigCSVFile().getRowDataByKey(kind);
  // Each side has four switches in a row, so side 1 reads columns 1 to 4 and side 2 reads 5 to 8.
  // KRconfig_fulu (2) for side 2 is (2 - 1) * 4 + 2 = 6.
  return row.whole((side - 1) * kSwitches + which) > 0;
}

TeamDraft::TeamDraft(int kind, int side)
    : m_kind(kind), m_side(side), m_cave(levelReadyDataManager::getInstance().caveToGuard) {
  m_candidates = CardDataManager::sharedManager().usable();
  orderMyTeamByCardLevelandFight(m_candidates);

  // By id: the saved records may be those of an earlier card list.
  const TeamSetting& saved = levelReadyDataManager::getInstance().at(kind, side);
  for (const Ref<HeroData>& member : saved.cards) {
    const auto own = std::ranges::find(m_candidates, member->getObjectId(), &HeroData::getObjectId);
    // m_cards grows during the loop, so whyNotPlace() also drops duplicates and anyone beyond the
    // fifth. Friends' cards are not carried over from the saved team.
    if (member->isFriendKp || own == m_candidates.end() || !whyNotPlace(**own).empty()) continue;
    m_cards.push_back(*own);
  }
  order();

  treasure.state = stateOf(LevelConfig(kind, side, KRconfig_fabao), MODULE_ZD_FBCL);
  if (treasure.state == Slot::Open) {
    // Only the defence of a cave may begin without a treasure; other teams fall back on the
    // default.
    treasure.id = firstTreasure(saved.trump, kind == LEVEL_CAVE && isDefence());
  }
  rune.state = stateOf(LevelConfig(kind, side, KRconfig_fulu), MODULE_ZD_FLCL);
  if (rune.state == Slot::Open) {
    rune.id = firstRune(saved.rune);
  }
}

bool TeamDraft::has(const HeroData& card) const {
  // Compares addresses, not ids: another object for the same card does not count as a member.
  return std::ranges::find(m_cards, &card, &Ref<HeroData>::get) != m_cards.end();
}

bool TeamDraft::isFallen(const HeroData& card) const {
  return m_kind == LEVEL_MOUNTAIN && card.m_mountain_state;
}

int TeamDraft::caveOf(const HeroData& card) const { return m_cave > 0 ? card.m_caveIndex : 0; }

int TeamDraft::power() const {
  const MagicKeyData* carried = TreasureData::getInstance().getMagicKeyById(treasure.id);
  int sum = carried ? carried->mk_fight : 0;
  // Added with boundedSum() rather than a plain +, which could overflow an int with large values.
  for (const Ref<HeroData>& card : m_cards) sum = boundedSum(sum, card->fight);
  return sum;
}

std::string_view TeamDraft::whyNotPlace(const HeroData& card) const {
  if (isFallen(card)) return "txt_battle_desc_10";
  int staying = 0;
  for (const Ref<HeroData>& member : m_cards) {
    // A friend's card that would be replaced takes up no place. With four own cards and a
    // friend's, another friend's card finds four staying and may come, while a further own card
    // finds five and is refused.
    if (givesWay(*member, card)) continue;
    if (member->getObjectId() == card.getObjectId()) return "txt_team_same_card";
    ++staying;
  }
  return staying >= kPlaces ? "txt_team_full" : "";
}

std::string_view TeamDraft::questionToPlace(const HeroData& card) const {
  if (m_cave <= 0) return {};
  // A card that already guards this cave needs no question, one from another cave does; only a
  // card without a cave is checked for other duties.
  if (card.m_caveIndex > 0) return card.m_caveIndex == m_cave ? "" : "txt_change_card_trump";
  return dutyQuestion(card.getObjectId(), GameRole::IN_CAVE);
}

void TeamDraft::place(const Ref<HeroData>& card) {
  if (!whyNotPlace(*card).empty()) return;
  std::erase_if(m_cards, [&](const auto& member) { return givesWay(*member, *card); });
  m_cards.push_back(card);
  // Written on the card object itself, not only in the draft. From then on questionToPlace() is
  // empty for this card, so questionToConfirm() does not raise it again.
  if (m_cave > 0) card->m_caveIndex = m_cave;
  order();
}

void TeamDraft::remove(const HeroData& card) {
  const auto member = std::ranges::find(m_cards, &card, &Ref<HeroData>::get);
  if (member == m_cards.end()) return;
  // Has to come before erase(), which makes `member` invalid.
  if (m_cave > 0) (*member)->m_caveIndex = 0;
  m_cards.erase(member);
}

void TeamDraft::order() {
  orderMyTeamByAttackDistance(m_cards);
  // The partition is stable, so the others keep their order by distance behind the main character.
  // A friend's main character gets no such precedence.
  std::ranges::stable_partition(
      m_cards, [](const auto& card) { return card->isProtagonist() && !card->isFriendKp; });
}

std::string_view TeamDraft::questionToConfirm() const {
  // Whom he has placed himself he was asked about; the draft may have begun with others.
  if (std::ranges::any_of(m_cards,
                          [this](auto& card) { return !questionToPlace(*card).empty(); })) {
    return "txt_guards_from_elsewhere";
  }
  // With fewer than five candidates the player could not fill the team from his own cards, so he
  // is not asked about vacant places.
  if (isFull() || std::ssize(m_candidates) < kPlaces) return {};
  return isDefence() ? "txt_fangshou_buzu_tip" : "txt_chuzhan_buzu_tip";
}

void TeamDraft::writeScratch() const {
  TeamSetting& scratch = levelReadyDataManager::getInstance().at(LEVEL_TEMP, m_side);
  scratch.cards = m_cards;
  scratch.trump = treasure.id;
  // Where the mode has no rune slot, the rune already in the scratch team is left as it is.
  if (rune.state != Slot::Absent) scratch.rune = rune.id;
}

}  // namespace plorx
