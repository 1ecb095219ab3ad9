#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <deque>
#include <set>

#include "drive/Play.h"

namespace plorx {
class Director;
}

// What the tests over all registered modules have in common.
namespace plorx::drive {

// PLORX_LONG=1 asks for the thorough form of a test.
inline const bool kThorough = std::getenv("PLORX_LONG");

// Of a variable of the environment.
inline int numberOf(const char* variable, int unsaid) {
  const char* given = std::getenv(variable);
  return given ? std::atoi(given) : unsaid;
}

// The road that brings a player to the city, and the number of his part of the modules.
using Share = std::tuple<std::string, int>;
inline constexpr int kShares = 4;  // as many as ctest has shards

inline std::vector<std::string> playersToTry() {
  if (kThorough) return {"city", "veteran"};
  return {"veteran"};
}
inline auto sharesOf(const std::vector<std::string>& roads) {
  return testing::Combine(testing::ValuesIn(roads), testing::Range(0, kShares));
}
inline std::string nameOfShare(const testing::TestParamInfo<Share>& test) {
  return std::get<0>(test.param) + std::to_string(std::get<1>(test.param));
}

// As the step `open` takes them; a client must be running. MODULE=MODULE_YX in the environment
// leaves out all whose names do not begin so.
std::vector<std::string> modulesOf(int share);
// Without the bare bar, whose arrow leads nowhere until a screen says so.
std::vector<std::string> screensOf(int share);

// A new client and server, played along that road.
std::unique_ptr<Play> arrive(const std::string& road);

// Closes the client, and finds the way to the city with whom it remembers.
void startAgain(Play& play);

// The roads of this folder, by name.
std::vector<std::string> roads();

// What is shown, a line for each text, field, list and control.
using Looks = std::multiset<std::string>;
Looks looksOf(const Director& director);
// Without the spirit power, which grows, and the guilds' war, which begins and ends by itself.
Looks withoutGrowth(Looks looks);

// A road on which something goes wrong half-way, where no few random taps would lead.
class Detour {
 public:
  // Of the roads that tap something and leave the server alone. ROAD=mail in the environment leaves
  // out all whose names do not begin so.
  static std::vector<std::string> roadsOf(int share);
  // Those of the roads that it names, too, but for the way to the city.
  static std::deque<std::string> stepsOf(const std::string& road);

  // Stands before the first step.
  explicit Detour(std::deque<std::string> steps);
  // Plays the road up to a tap that the seed chooses.
  Detour(const std::string& road, unsigned seed);
  // Empty when none is left.
  std::string next() const { return m_steps.empty() ? "" : m_steps.front(); }
  // What it taps, if it is a tap.
  std::string tapsNext() const;
  // Puts others into the place of the next step.
  void replaceNext(const std::vector<std::string>& steps);
  // The next step. False when none is left or it cannot be done any more; what the client reports
  // is thrown. What the road expects to read need not hold any more.
  bool goOn(Play& on);
  // Whether the next step only reads what is there.
  bool readsNext() const;
  // Plays it all the same, so often until it holds, and says what is wrong.
  std::string read(Play& on, int times = 1);
  size_t stepsLeft() const { return m_steps.size(); }
  const std::string& lastStep() const { return m_last; }
  // Why it could not be done.
  const std::string& complaint() const { return m_complaint; }

  std::unique_ptr<Play> play;

 private:
  std::deque<std::string> m_steps;
  std::string m_last, m_complaint;
};

}  // namespace plorx::drive
