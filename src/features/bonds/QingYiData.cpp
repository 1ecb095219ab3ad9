/*
 * Keeps the level of each affinity and works out from the tables what the levels give and cost.
 * Answers fill m_levels, and the other methods look a level up there and use it as the key into
 * the upgrade table. raise() checks the soul stones through getCost() before it sends a request.
 */
#include "features/bonds/QingYiData.h"

#include <algorithm>

#include "msgfriendship.pb.h"
#include "player/AnsDataManager.h"
#include "player/ItemData.h"
#include "runtime/Bounded.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Cards.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"

namespace plorx {

QingYiData& QingYiData::getInstance() { return ScriptMgr::current().get<QingYiData>(); }

void QingYiData::load(const Reply& reply) {
  AnsDataManager::getInstance().reqFriendship(LOAD, 0, reply);
}

int QingYiData::raise(int affinity, const Reply& reply) {
  const Cost cost = getCost(affinity);
  for (const ItemCount& stones : {cost.mainStones, cost.secondStones}) {
    const ItemDataUnit* held = ItemData::getInstance().getItemByItemId(stones.id);
    // An item that the player does not hold counts as 0. The first shortage ends the check, so a
    // lack of the main card's stones hides one of the second's.
    if ((held ? held->item_num : 0) < stones.count) return stones.id;
  }
  AnsDataManager::getInstance().reqFriendship(RAISE, affinity, reply);
  return 0;
}

void QingYiData::setFriendshipMsgData(const MsgAnsFriendship& answer) {
  for (const MsgFriendshipInfo& affinity : answer.friendship_list()) {
    // Merges by id: affinities that the answer does not name keep their levels.
    m_levels[affinity.id()] = affinity.level();
  }
}

std::optional<int> QingYiData::getQingYiLvlById(int affinity) const {
  const auto found = m_levels.find(affinity);
  // No value means that no answer has named the affinity. The methods below treat that as level 0.
  return found == m_levels.end() ? std::nullopt : std::optional(found->second);
}

Row QingYiData::getLevel(int affinity) const {
  const int level = boundedLevel(getQingYiLvlById(affinity).value_or(0));
  return GameData::getInstance().getFriendshipUpCSVFile().getRowDataByKey(level);
}

std::vector<QingYiData::Gain> QingYiData::getGains(int affinity) const {
  const QKCSVFile& levels = GameData::getInstance().getFriendshipUpCSVFile();
  // Limits the loop to the table's length, however high the answered level is.
  const int reached = std::min(getQingYiLvlById(affinity).value_or(0), levels.getRows());
  std::vector<Gain> gains;
  for (int level = 1; level <= reached; ++level) {
    const Row row = levels.getRowDataByKey(level);
    auto gain = std::ranges::find(gains, row.whole(QYUP_ATTR), &Gain::attribute);
    // The iterator is taken from insert() because the vector may have moved its elements. Levels
    // that add 10 of A, 5 of B and 20 of A end as A 30, B 5.
    if (gain == gains.end()) gain = gains.insert(gain, {row.whole(QYUP_ATTR), 0});
    gain->amount += row.whole(QYUP_ATTR_VALUE);
  }
  return gains;
}

Row QingYiData::getNextLevel(int affinity) const {
  const int level = boundedLevel(getQingYiLvlById(affinity).value_or(0));
  // The level is bounded before the 1 is added.
  return GameData::getInstance().getFriendshipUpCSVFile().getRowDataByKey(level + 1);
}

// Joins three tables: the affinity's row names the two cards, each card's row names its soul
// stone, and the next level's row gives the counts and the silver.
QingYiData::Cost QingYiData::getCost(int affinity) const {
  GameData& data = GameData::getInstance();
  const Row pair = data.getFriendshipCSVFile().getRowDataByKey(affinity);
  const Row next = getNextLevel(affinity);
  const auto stones = [&](int card, int count) {
    const Row unit = data.getKapaiJiChuCSVFile().getRowDataByKey(pair.whole(card));
    return ItemCount{unit.whole(KPJC_LingHunShiDaoJuId), next.whole(count)};
  };
  return {stones(ZHU_KA_PAI, QYUP_MAIN), stones(FU_KA_PAI, QYUP_SECOND), next.whole(QYUP_MONEY)};
}

}  // namespace plorx
