#include <fmt/format.h>

#include <set>

#include "AllModules.h"
#include "drive/Driver.h"
#include "drive/Monkey.h"
#include "drive/Sight.h"

namespace plorx::drive {
namespace {

// All shares together take a little more than a million steps.
constexpr int kWalks = 16, kStepsOfWalk = 3000;
// He soon finds his way out of a module, so he is put back again and again.
constexpr int kVisits = 12, kStepsOfVisit = 250;

class Monkeys : public testing::TestWithParam<Share> {
 protected:
  using Kinds = std::set<std::string>;

  static void noteScreens(Play& play, Kinds& kinds) {
    for (const std::string& kind : screensShown(play.driver().director())) kinds.insert(kind);
  }

  // Prints how far it has come. A failure names the road on which plorx-drive finds it again.
  bool walk(Play& play, std::string& road, int seed, int steps) {
    road += fmt::format("; monkey {} {}; home; amounts", seed, steps);
    int taken = 0;
    const auto look = [&] {
      if (++taken % 4 == 0) noteScreens(play, m_reached);
      return false;
    };
    bool sound = true;
    try {
      playMonkey(play, seed, steps, {.enough = look});
      play.playSteps("home\namounts", "afterwards");
    } catch (const std::exception& error) {
      ADD_FAILURE() << road << "\n" << error.what();
      sound = false;
    }
    fmt::print("{} steps with seed {}\n", taken, seed);
    std::fflush(stdout);
    return sound;
  }

  static std::unique_ptr<Play> begin(const std::string& road) {
    auto play =
        std::make_unique<Play>(Play::Options{.source = PLORX_SOURCE_DIR, .pictures = false});
    play->playSteps(road, "beginning");
    return play;
  }

  Kinds m_reached;
};

// From where a player begins, and then from within each module. SEED=N in the environment walks
// other ways. The few seeds of every day are the roads monkey*.road.
TEST_P(Monkeys, BreakNothingAndComeHomeWithWhatIsTheirs) {
  if (!kThorough) GTEST_SKIP() << "only with PLORX_LONG=1";
  const auto& [player, share] = GetParam();
  const char* given = std::getenv("SEED");
  int seed = (given ? std::atoi(given) * kShares + share : share) * 1000;
  const std::string start = player == "tutorial" ? player : "road " + player;
  for (int walks = 0; walks < kWalks; ++walks) {
    std::string road = start;
    walk(*begin(start), road, ++seed, kStepsOfWalk);
  }
  if (player == "tutorial") return;

  const Kinds roamed = m_reached;
  std::unique_ptr<Play> play = begin(start);
  for (const std::string& module : screensOf(share)) {
    play.reset();
    play = begin(start);
    std::string road = start;
    for (int visit = 0; visit < kVisits; ++visit) {
      road += "; open " + module + "; wait 0.5";
      play->playSteps("open " + module + "\nwait 0.5", road);
      Kinds shown;
      if (visit == 0) noteScreens(*play, shown);
      if (!std::ranges::includes(roamed, shown)) fmt::print("not reached by itself: {}\n", module);
      if (!walk(*play, road, ++seed, kStepsOfVisit)) break;
    }
  }
}

INSTANTIATE_TEST_SUITE_P(, Monkeys, sharesOf({"tutorial", "city", "veteran"}), nameOfShare);

}  // namespace
}  // namespace plorx::drive
