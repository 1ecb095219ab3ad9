#pragma once

#include "platform/Clocks.h"

namespace plorx {

// Keeps a loop at a steady rate.
class FramePace {
 public:
  FramePace(const Clocks& clocks, double interval) : m_clocks(clocks), m_interval(interval) {}
  // Waits until the next frame is due; the seconds since the one before.
  double next();

 private:
  const Clocks& m_clocks;
  double m_interval, m_last = -1, m_due = 0;
};

}  // namespace plorx
