#include "platform/FramePace.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/scene/Director.h"

namespace plorx {
namespace {

constexpr double kInterval = Director::kFrameInterval;
constexpr double kUnseenInterval = 0.1;
// A little early: the screen's own rhythm then sets the pace where it is the slower one.
constexpr double kSlack = 0.0005;
// For unseen frames, also where the drawing has waited for the screen and left no time.
constexpr double kLeastHurry = 0.6 * kInterval;
// Between two of them: most only look for an answer.
constexpr double kBreath = 0.00005;
// Steps of a battle for each picture, at most.
constexpr int kMostUnseen = 7;

void sleepFor(double seconds) {
  std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
}

}  // namespace

void FramePace::step() {
  const double end = std::max(m_due - kSlack, m_clocks.monotonic() + kLeastHurry);
  while (m_director.hurries() && m_clocks.monotonic() < end) {
    m_director.stepUnseen(takeSeconds());
    sleepFor(kBreath);
  }
  waitUntilDue(kInterval);
  double seconds = takeSeconds();
  // A battle's steps are fixed: what a slow machine cannot draw in time is played all the same. A
  // step ahead is paid back.
  m_lag = m_director.fixedStep() > 0
              ? std::clamp(m_lag + seconds - kInterval, -kInterval, (kMostUnseen + 0.5) * kInterval)
              : 0;
  for (; m_lag >= kInterval; m_lag -= kInterval) {
    m_director.stepUnseen(seconds);
    seconds = 0;
  }
  m_director.step(seconds);
}

void FramePace::stepUnseen() {
  // A battle goes by frames, not by the clock.
  const bool needsAll = m_director.fixedStep() > 0 || m_director.hurries();
  waitUntilDue(needsAll ? kInterval : kUnseenInterval);
  m_director.stepUnseen(takeSeconds());
}

void FramePace::waitUntilDue(double interval) {
  if (m_last < 0) m_due = m_clocks.monotonic();
  sleepFor(m_due - kSlack - m_clocks.monotonic());
  m_due = std::max(m_due, m_clocks.monotonic() - interval) + interval;
}

double FramePace::takeSeconds() {
  // After a long halt, such as a machine put to sleep, the game goes on where it stood.
  constexpr double kLongest = 0.5;
  const double now = m_clocks.monotonic();
  const double passed = m_last < 0 ? 0 : std::min(now - m_last, kLongest);
  m_last = now;
  return passed;
}

}  // namespace plorx
