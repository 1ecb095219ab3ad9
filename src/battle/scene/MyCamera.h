#pragma once

#include <deque>

#include "engine/scene/Node.h"

namespace plorx {

// Zooms the map in on the card of a close-up, pans to those that follow, and zooms out again.
class MyCamera {
 public:
  explicit MyCamera(Node& map) : m_map(map) {}

  // Where the map rests, and the point on it that is to keep its place in the window.
  void UpdateCameraQueue(Vec2 base, Vec2 card);
  // Ends its moves at once; the caller puts the map in place.
  void clear();

 private:
  enum State { FangDaState, SuoXiaoState, PingYiState, WaitState };
  struct Move {
    State kind;
    Vec2 to;
  };

  void runFirstQueueAction();

  Node& m_map;
  State m_state = WaitState;
  std::deque<Move> m_moves;
};

}  // namespace plorx
