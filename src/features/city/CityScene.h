#pragma once

#include "engine/scene/Scene.h"

namespace plorx {

// Shows who the player is and what he owns.
class CityScene : public Layer {
 public:
  static Ref<Scene> scene();
  CityScene();

 private:
  void showRole();
  void askToLeave();

  Ref<Node> m_ui;
};

}  // namespace plorx
