#pragma once

#include <ctime>
#include <optional>
#include <string>

#include "bench/Card.h"
#include "bench/Loudspeaker.h"
#include "drive/Play.h"

namespace plorx::bench {

// Both in nanoseconds. The processor's counts from the start of this thread, or of all threads, and
// leaves out what other programs take.
double wallTime();
double processorTime(clockid_t of = CLOCK_THREAD_CPUTIME_ID);

// Somebody who plays roads on a client that draws every frame.
class Player {
 public:
  explicit Player(drive::Play::Options options = {.mixes = true});

  void play(const std::string& road) { m_play.play(road, "bench"); }
  // From the first sound on, they take as many frames as with a player.
  Loudspeaker& listen() { return m_loudspeaker.emplace(); }
  // Waits for the painters.
  void showAll();
  // Plays on until all in sight is painted, at the pace of a display while painters are at work.
  // Gives the time of the longest frame as the player meets it: also what it has waited for.
  double longestFrameOf(const std::string& road);
  // In how many frames of that road a screen was seen half painted.
  int halfPainted() const { return m_halfPainted; }

  const IdealCard& card() const { return m_card; }
  drive::Play& road() { return m_play; }

 private:
  drive::Play::Options watched(drive::Play::Options options);
  void runFrame(const std::function<void()>& step);

  bool m_timing = false;
  double m_lastFrameEnd = 0, m_longest = 0;
  int m_halfPainted = 0;
  IdealCard m_card;
  drive::Play m_play;
  std::optional<Loudspeaker> m_loudspeaker;
};

}  // namespace plorx::bench
