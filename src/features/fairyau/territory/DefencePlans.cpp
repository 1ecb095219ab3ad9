/*
 * Holds the player's trial choices of wall and stones apart from the server's counts, so that
 * newer counts can be taken in without losing or doubling them.
 */
#include "features/fairyau/territory/DefencePlans.h"

#include "features/fairyau/FairyauCastleData.h"
#include "msgcastle.pb.h"
#include "runtime/Bounded.h"

namespace plorx {

WallPosts::WallPosts(std::vector<int> defenders, int wall) : m_others(std::move(defenders)) {
  if (wall < 1 || wall > openWalls()) return;
  m_wall = wall;
  // Taken out here and added back by defendersOf: of 3 on his wall, 2 are others, and it still
  // shows 3.
  --m_others[static_cast<size_t>(wall - 1)];
}

int WallPosts::defendersOf(int wall) const {
  return m_others.at(static_cast<size_t>(wall - 1)) + (wall == m_wall ? 1 : 0);
}

void WallPosts::choose(int wall) {
  if (wall == 0 || defendersOf(wall) < FairyauCastleData::kDefendersOfAWall) m_wall = wall;
}

StonePlan::StonePlan(const MsgCastleStoneInfo& told)
    : m_stones(told.stone_list().begin(), told.stone_list().end()), m_free(told.stone_num()) {}

void StonePlan::add(int kind) {
  if (free() <= 0 || kind > std::ssize(m_stones)) return;
  int& stones = m_stones[static_cast<size_t>(kind - 1)];
  stones = boundedSum(stones, 1);
  m_added.push_back(kind);
}

void StonePlan::follow(const MsgCastleStoneInfo& told) {
  const std::vector<int> added = std::move(m_added);
  *this = StonePlan(told);
  // With three added and two now free, add drops the third.
  for (const int kind : added) add(kind);
}

}  // namespace plorx
