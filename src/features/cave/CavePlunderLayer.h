#pragma once

#include "features/cave/CaveData.h"
#include "widgets/Screen.h"

class MsgCaveRavenUnit;

namespace plorx {

// The caves of other players, and the way from one of them into its battle.
class CavePlunderLayer : public Screen {
 public:
  CavePlunderLayer();

 private:
  void showTargets();
  void raid(const MsgCaveRavenUnit& target);

  CaveData& m_caves = CaveData::getInstance();
};

}  // namespace plorx
