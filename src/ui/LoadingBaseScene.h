#pragma once

#include <functional>
#include <vector>

#include "ui/Window.h"

namespace plorx {

// Stands between two large parts of the game: does one step of work a frame while it shows how far
// it is, and then gives way. Its first steps are the sheets of the scene that comes.
class LoadingBaseScene : public WithLayout<Scene> {
 protected:
  // Of a SceneId. On the way into a battle with a piece of its own, the one of all loading screens
  // would only begin: `music` is false, and what is heard goes on.
  explicit LoadingBaseScene(int sceneSequence, bool music = true);

  // Also from a step. One that fails is reported, and the loading goes on.
  void addStep(View::Call step) { m_steps.push_back(std::move(step)); }
  // In the frame after the one that found nothing left to do.
  virtual void replaceToOtherScene() = 0;

  void onEnter() override;
  void update(double delta) override;

 private:
  std::vector<View::Call> m_steps;
  size_t m_loaded_res_count = 0;
};

// The short stop before a replay. When `start` says that there is none, the player reads why and
// then finds himself in the city.
class LoadingMidScene : public WithLayout<Scene> {
 public:
  explicit LoadingMidScene(std::function<bool()> start);
};

}  // namespace plorx
