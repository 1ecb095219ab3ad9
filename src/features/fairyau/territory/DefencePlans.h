#pragma once

#include <cstdint>
#include <vector>

class MsgCastleStoneInfo;

// What the defence's popups try out before they ask the server. Closing one drops its plan.
namespace plorx {

// The wall of one defender, among all the others. Walls count from 1; 0 is none.
class WallPosts {
 public:
  // Of the open walls, he among them. On any other wall he counts as not posted.
  WallPosts(std::vector<int> defenders, int wall);

  int openWalls() const { return static_cast<int>(m_others.size()); }
  int chosen() const { return m_wall; }
  int defendersOf(int wall) const;
  // A full wall changes nothing.
  void choose(int wall);

 private:
  std::vector<int> m_others;
  int m_wall = 0;
};

// The formation's stones by kind, with those that the player has added since the server told them.
class StonePlan {
 public:
  explicit StonePlan(const MsgCastleStoneInfo& told);

  const std::vector<int32_t>& stones() const { return m_stones; }
  int free() const { return m_free - static_cast<int>(m_added.size()); }
  bool changed() const { return !m_added.empty(); }
  // Kinds count from 1. Nothing for one that the server has not listed, or without a free stone.
  void add(int kind);
  // Others have placed some meanwhile: his own are added to theirs, as far as stones are left.
  void follow(const MsgCastleStoneInfo& told);

 private:
  std::vector<int32_t> m_stones;
  std::vector<int> m_added;  // their kinds
  int m_free;
};

}  // namespace plorx
