/*
 * Keeps a team, with its trump and rune, for each kind of level and each side. Setters overwrite
 * only what they are given, so an empty or zero argument leaves the earlier choice. The cards are
 * shared HeroData objects, which is why a new protagonist has to be swapped into every stored
 * team.
 */
#include "player/TeamSettings.h"

#include <algorithm>

#include "msgcomm.pb.h"
#include "records/HeroData.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

std::vector<int32_t> TeamSetting::cardIds() const {
  std::vector<int32_t> ids;
  for (const Ref<HeroData>& card : cards) ids.push_back(card->getObjectId());
  return ids;
}

levelReadyDataManager& levelReadyDataManager::getInstance() {
  return ScriptMgr::current().get<levelReadyDataManager>();
}

TeamSetting& levelReadyDataManager::at(int kind, int side) {
  // Kinds and sides count from 1: kind 1, side 2 is m_settings[0][1]. Anything out of range makes
  // at() throw, 0 included, as it wraps to a huge index.
  return m_settings.at(static_cast<size_t>(kind - 1)).at(static_cast<size_t>(side - 1));
}

void levelReadyDataManager::setLevelTeamList(int kind, int side, std::span<const int32_t> card_ids,
                                             int trump, int rune) {
  // Without cards the trump and rune are ignored too.
  if (card_ids.empty()) return;
  TeamSetting& setting = at(kind, side);
  CardList cards;
  // The order is that of the player's own cards, not of card_ids; ids the player does not have
  // drop out.
  std::ranges::copy_if(CardDataManager::sharedManager().getMyTeamArray(), std::back_inserter(cards),
                       [&](const Ref<HeroData>& card) {
                         return std::ranges::find(card_ids, card->getObjectId()) != card_ids.end();
                       });
  // If none of the ids is the player's, the former team stays.
  if (!cards.empty()) setting.cards = std::move(cards);
  if (trump > 0) setting.trump = trump;
  if (rune > 0) setting.rune = rune;
}

void levelReadyDataManager::setLevelTeam(int kind, int side, const MsgCommTeam& team, int rune) {
  std::vector<int32_t> ids;
  for (const MsgCardUnit& card : team.card_list()) ids.push_back(card.id());
  setLevelTeamList(kind, side, ids);
  // Set apart from the list, so trump and rune count even when the team has no cards.
  if (team.trump_list_size() > 0) at(kind, side).trump = team.trump_list(0).id();
  if (rune > 0) at(kind, side).rune = rune;
}

bool levelReadyDataManager::addLevelTeamSettingCard(int kind, int side, int card_id) {
  CardList& cards = at(kind, side).cards;
  const Ref<HeroData> card(CardDataManager::sharedManager().getKaPaiById(card_id));
  const auto same = [&](const Ref<HeroData>& member) { return member->getObjectId() == card_id; };
  // A card already in the team counts as success and is not added twice.
  if (std::ranges::any_of(cards, same)) return true;
  if (card) cards.push_back(card);
  return static_cast<bool>(card);
}

void levelReadyDataManager::convertToRightSetting(int kind, int side) {
  // Moves the temporary team of that side over and leaves an empty one behind.
  at(kind, side) = std::exchange(at(LEVEL_TEMP, side), {});
}

void levelReadyDataManager::replaceProtagonist(const Ref<HeroData>& protagonist) {
  const auto isOld = [](const Ref<HeroData>& card) {
    // A friend's protagonist is not the player's and stays.
    return card->isProtagonist() && !card->isFriendKp;
  };
  for (auto& sides : m_settings) {
    for (TeamSetting& team : sides) std::ranges::replace_if(team.cards, isOld, protagonist);
  }
  // Camps hold plain ids, so the protagonist is known by its range, 1 to kLastProtagonist; 0 and
  // below are left alone.
  for (std::vector<int>& camp : remainCamps) {
    std::ranges::replace_if(
        camp, [](int id) { return id > 0 && id <= kLastProtagonist; }, protagonist->getObjectId());
  }
}

}  // namespace plorx
