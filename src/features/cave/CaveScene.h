#pragma once

#include "features/cave/CaveData.h"
#include "net/Poll.h"
#include "widgets/Screen.h"

namespace plorx {

class MyCaveLayer;

// One of the player's cave slots at a time, with the bar of all of them and the ways to the raid,
// the guards, the log and the adventure.
class CaveScene : public SceneScreen {
 public:
  CaveScene();

 private:
  void onCleanup() override;

  void sendCaveMsg();
  void updateCaveUILayer();
  void updateSlots();
  void updateRedPoint();
  void updateCaveLayer();
  void showKindChoice();

  void occupy(CaveData::Kind kind);
  void openPlunder();
  void chooseGuards();
  void openLog();

  CaveData& m_caves = CaveData::getInstance();
  Weak<MyCaveLayer> m_myCave;  // while the slot is occupied
  View m_choice;               // while it is empty
  bool m_choosesGuards = false;
  // While he looks at what he has got.
  const View::Call m_askAgain = pollingAgain(*this, [this] { sendCaveMsg(); });
};

}  // namespace plorx
