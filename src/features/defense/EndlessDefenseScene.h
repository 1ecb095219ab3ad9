#pragma once

#include "features/defense/DefenseScreen.h"

class MsgInfDefendArea;

namespace plorx {

class AreaDetailLayer;

// The four gates of the endless defence. Who has signed up at one is taken on to its detail.
class EndlessDefenseScene : public DefenseScreen {
 public:
  EndlessDefenseScene();

 private:
  void arrive();
  void refresh();
  void showGate(int gate, const MsgInfDefendArea& area);
  void enter(int gate);
  void openDetail();

  Weak<AreaDetailLayer> m_detail;
};

}  // namespace plorx
