/*
 * Plays scripted roads and times the frames they draw. The constructor hands the play two hooks,
 * one that runs frames and one that runs work to be left out of them; both hold this object's
 * address, so it must not move. longestFrameOf resets the figures and turns the timing on, and
 * runFrame fills them in, measured from m_lastFrameEnd.
 */
#include "bench/Player.h"

#include <chrono>
#include <thread>

#include "bench/Pair.h"
#include "drive/Driver.h"
#include "engine/draw/Easel.h"
#include "engine/scene/Director.h"

namespace plorx::bench {
namespace {

bool isPainting() { return Director::get().easel()->busy(); }

}  // namespace

double wallTime() {
  const auto now = std::chrono::steady_clock::now().time_since_epoch();
  return std::chrono::duration<double, std::nano>(now).count();
}

double processorTime(clockid_t of) {
  timespec time{};
  ::clock_gettime(of, &time);
  return static_cast<double>(time.tv_sec) * 1e9 + static_cast<double>(time.tv_nsec);
}

Player::Player(drive::Play::Options options) : m_play(watched(std::move(options))) {}

drive::Play::Options Player::watched(drive::Play::Options options) {
  options.source = installed();
  options.pictures = options.logs = false;
  options.renderer = &m_card;
  options.stopwatch = [this](const std::function<void()>& step) { runFrame(step); };
  // Moves the last end forward by what the work took, so the next frame does not count it: with an
  // end at 100, work of 30 and a frame done at 150, the frame counts 20.
  options.aside = [this](const std::function<void()>& work) {
    const double begun = wallTime();
    work();
    m_lastFrameEnd += wallTime() - begun;
  };
  return options;
}

// What the road does between two frames counts for the second: a module opens there.
void Player::runFrame(const std::function<void()>& step) {
  const auto begun = std::chrono::steady_clock::now();
  step();
  if (m_loudspeaker) m_loudspeaker->play(Director::kFrameInterval);
  if (!m_timing) return;
  const Easel& easel = *Director::get().easel();
  if (!easel.isComplete() && !easel.isHeldBack()) ++m_halfPainted;
  // Taken before the sleep, while the last end is set after it, so the wait for the display is not
  // counted.
  m_longest = std::max(m_longest, wallTime() - m_lastFrameEnd);
  if (isPainting()) {
    std::this_thread::sleep_until(begun + std::chrono::duration<double>(Director::kFrameInterval));
  }
  m_lastFrameEnd = wallTime();
}

void Player::showAll() { Director::get().draw(); }

double Player::longestFrameOf(const std::string& road) {
  showAll();
  m_timing = true;
  m_longest = 0;
  m_halfPainted = 0;
  m_lastFrameEnd = wallTime();
  play(road);
  while (isPainting()) m_play.driver().frame();
  m_timing = false;
  return m_longest;
}

}  // namespace plorx::bench
