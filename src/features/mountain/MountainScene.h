#pragma once

#include "features/mountain/MountainStrip.h"
#include "widgets/Screen.h"

namespace plorx {

// The path up the misty mountain, with the ways to all else that the mode has.
class MountainScene : public SceneScreen {
 public:
  MountainScene();

 private:
  void load();
  void updateInfo();
  void showWounded();
  void showLedge(const View& slot, MountainStrip::Ledge ledge);
  void showProgress();
  void tapStage();
  void tapBox(int box);
  void askToReset();
  void askToSweep();
  void openHospital(int tab);

  const Vec2 m_stripHome, m_markerHome;
};

}  // namespace plorx
