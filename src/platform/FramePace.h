#pragma once

#include "platform/Clocks.h"

namespace plorx {

class Director;

// Runs a director's frames at the steady rate of a display. While he hurries, as many more as fit
// run unseen between two of those.
class FramePace {
 public:
  FramePace(const Clocks& clocks, Director& director) : m_clocks(clocks), m_director(director) {}
  // Up to the next frame that is drawn, and that one. A battle takes its true time even where the
  // pictures come late: some of its frames are then not drawn.
  void step();
  // While nobody sees the game: as few frames as it needs to go on, and none is drawn.
  void stepUnseen();

 private:
  void waitUntilDue(double interval);
  // Since the last frame.
  double takeSeconds();

  const Clocks& m_clocks;
  Director& m_director;
  double m_last = -1, m_due = 0;
  double m_lag = 0;  // seconds by which a battle is behind the clock
};

}  // namespace plorx
