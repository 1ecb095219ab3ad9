#include "platform/FramePace.h"

#include <algorithm>
#include <chrono>
#include <thread>

namespace plorx {

double FramePace::next() {
  // A little early: the screen's own rhythm then sets the pace where it is the slower one.
  constexpr double kSlack = 0.0005;
  double now = m_clocks.monotonic();
  if (m_last < 0) m_last = m_due = now;
  if (m_due - kSlack > now) {
    std::this_thread::sleep_for(std::chrono::duration<double>(m_due - kSlack - now));
    now = m_clocks.monotonic();
  }
  m_due = std::max(m_due, now - m_interval) + m_interval;
  // After a long halt, such as a machine put to sleep, the game goes on where it stood.
  constexpr double kLongest = 0.5;
  const double passed = std::min(now - m_last, kLongest);
  m_last = now;
  return passed;
}

}  // namespace plorx
