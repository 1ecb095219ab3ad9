#pragma once

#include "engine/scene/Scene.h"

namespace plorx {

class ExploreLayer;
class ExploreSelectLayer;

// The list of difficulties, and at most one board in its place.
class ExploreScene : public Scene {
 public:
  ExploreScene();
  ~ExploreScene() override;

  // From the stored answer. With `fightReward` it first shows what the last fight has brought.
  void addExploreLayer(int difficulty, bool fightReward = false);

 private:
  void onEnter() override;
  void leaveBoard(bool finished);

  Ref<ExploreSelectLayer> m_list;
  Ref<ExploreLayer> m_board;
};

}  // namespace plorx
