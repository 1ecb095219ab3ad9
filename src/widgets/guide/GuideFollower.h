#pragma once

#include "engine/scene/Node.h"

namespace plorx {

// What carries the tutorial through a screen: it lives in the screen's layout, and has the step of
// each guide played that leads the player there. Screens mostly use followGuide() of Guidance.h.
//
// One guide leads at a time: the active forced one, else the tip that the player follows; 0 is
// none. Its step is played once, when nothing lies over the screen. When nothing leads for some
// seconds after it, since the server has refused something or the player has closed what the step
// had opened, it is played anew, a few times at most.
class GuideFollower : public Node {
 public:
  // The step is due, also if it has been played.
  void again();

 protected:
  // False when the player is to leave, as for a guide that is none of this screen's.
  virtual bool lead(int guide) = 0;
  // Then this runs whenever nothing leads.
  virtual void leadOut() {}
  // Asked in each frame until the step can be played.
  virtual bool isReady(int guide);
  void onEnter() override;

 private:
  void follow(double seconds);

  int m_guide = 0, m_retries = 0;
  bool m_due = true, m_leadsOut = false;
  double m_idle = 0;
};

}  // namespace plorx
