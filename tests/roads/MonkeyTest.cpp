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

// From where a player begins, and then from within each module. In the environment, SEED=N walks
// other ways and PERCENT=N fewer. The few seeds of every day are the roads monkey*.road.
TEST_P(Monkeys, BreakNothingAndComeHomeWithWhatIsTheirs) {
  if (!kThorough) GTEST_SKIP() << "only with PLORX_LONG=1";
  const auto& [player, share] = GetParam();
  const int percent = numberOf("PERCENT", 100);
  int seed = (numberOf("SEED", 0) * kShares + share) * 1000;
  const std::string start = player == "tutorial" ? player : "road " + player;
  for (int walks = 0; walks * 100 < kWalks * percent; ++walks) {
    std::string road = start;
    walk(*begin(start), road, ++seed, kStepsOfWalk);
  }
  fmt::print("reached: {}\n", fmt::join(m_reached, " "));
  if (player == "tutorial") return;

  const Kinds roamed = m_reached;
  std::unique_ptr<Play> play = begin(start);
  for (const std::string& module : screensOf(share)) {
    play.reset();
    play = begin(start);
    std::string road = start;
    for (int visit = 0; visit * 100 < kVisits * percent; ++visit) {
      road += "; open " + module + "; wait 0.5";
      play->playSteps("open " + module + "\nwait 0.5", road);
      Kinds shown;
      if (visit == 0) noteScreens(*play, shown);
      std::erase_if(shown, [&](const std::string& kind) { return roamed.contains(kind); });
      if (!shown.empty()) fmt::print("not reached: {}with {}\n", module, fmt::join(shown, " "));
      if (!walk(*play, road, ++seed, kStepsOfVisit)) break;
    }
  }
}

INSTANTIATE_TEST_SUITE_P(, Monkeys, sharesOf({"tutorial", "city", "veteran"}), nameOfShare);

}  // namespace
}  // namespace plorx::drive
