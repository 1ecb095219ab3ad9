#pragma once

#include <vector>

#include "features/explore/board/EventIcon.h"
#include "net/UnderWay.h"
#include "widgets/Screen.h"

namespace plorx {

// The ruyi die: the player picks one of the next six tiles.
class ExploreOperateLayer : public Screen {
 public:
  // `granted`: the move is in the stored answer.
  ExploreOperateLayer(int difficulty, Callback<> granted, Callback<> lacksMovePower);

 private:
  void showCounts() const;
  void addTile(int distance);
  void walkUseBtnCB();

  int m_difficulty;
  Callback<> m_granted, m_lacksMovePower;
  std::vector<EventIcon> m_tiles;
  int m_distance = 0;  // none chosen
  UnderWay m_asking;
};

}  // namespace plorx
