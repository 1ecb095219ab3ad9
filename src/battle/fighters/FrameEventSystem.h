#pragma once

#include <string>

namespace plorx {

class FightHero;

// Turns the events on the frames of a fighter's movements into what they mean: hits, ends, dashes.
class FrameEventSystem {
 public:
  explicit FrameEventSystem(FightHero& owner) : m_owner(owner) {}

  void onFrameEventCallback(const std::string& bone, const std::string& event, int currentFrame);
  void forgetSpin() { m_rotateStartIndex = 0; }

 private:
  struct Event;

  FightHero& m_owner;
  int m_rotateStartIndex = 0;  // where the running spin began; 0 without one
};

}  // namespace plorx
