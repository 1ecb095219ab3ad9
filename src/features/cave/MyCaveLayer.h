#pragma once

#include "features/cave/CaveData.h"
#include "net/UnderWay.h"
#include "widgets/Screen.h"

namespace plorx {

// The cave of the slot that is shown: what it yields, and how long it goes on.
class MyCaveLayer : public Screen {
 public:
  // `collected` runs once the yield has been shown, and asks for the caves' new state.
  explicit MyCaveLayer(Callback<> collected);

  void updateMyCaveLayer();
  // Gives the cave up, after a question if it holds something.
  void clearCaveAndCollectResource();

 private:
  // Gives what has been gained.
  int64_t showOutput();
  void collect(CaveData::Opt opt);
  void finish(CaveData::Kind kind);

  CaveData& m_caves = CaveData::getInstance();
  Callback<> m_collected;
  UnderWay m_finishing;  // what the slot holds is still shown, but it is his
};

}  // namespace plorx
