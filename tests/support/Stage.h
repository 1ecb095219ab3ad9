#pragma once

#include <string>
#include <vector>

#include "engine/base/Guard.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

namespace plorx {

// A game without a window, stepped by hand: a director with an empty scene, a finger, and the
// errors that were reported.
class Stage {
 public:
  Stage();

  Director director;
  std::vector<std::string> errors;

  Scene& scene() const { return *director.runningScene(); }
  void frames(int count = 1);
  void seconds(double time);

  void press(Vec2 at);
  void moveTo(Vec2 at);
  void release(Vec2 at);
  // At a player's pace: never as the second half of a double tap. `press` and `release` are as fast
  // as they are called.
  void tap(Vec2 at);
  void tap(const Node& node);
  // In steps of a few points, as a finger moves.
  void drag(Vec2 from, Vec2 by);
  void back();

 private:
  void input(InputEvent::Kind kind, Vec2 at);

  double m_untilNextTap = 0;
  ErrorTrap m_trap;
};

}  // namespace plorx
