#pragma once

#include "widgets/Screen.h"

namespace plorx {

// Shows who the player is and what he owns.
class CityScene : public Screen {
 public:
  // `go` is the module that opens on arrival, or 0.
  static Ref<Scene> scene(int go = 0);
  CityScene();

 private:
  void showRole();
  void askToLeave();
};

}  // namespace plorx
