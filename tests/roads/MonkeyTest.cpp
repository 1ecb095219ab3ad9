#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <random>
#include <set>

#include "AllModules.h"
#include "drive/Driver.h"
#include "drive/Items.h"
#include "drive/Monkey.h"
#include "drive/Road.h"
#include "drive/Sight.h"
#include "engine/draw/SoftRenderer.h"
#include "engine/scene/Director.h"

namespace plorx::drive {
namespace {

// All shares together take a little more than a million steps.
constexpr int kWalks = 8, kStepsOfWalk = 3000;
// He soon finds his way out of a module, so he is put back again and again.
constexpr int kVisits = 8, kStepsOfVisit = 250;
// Some screens lie too deep for him, so he also takes over from every road, at so many places.
constexpr int kTakeovers = 10, kStepsOfTakeover = 200;
const bool kDraws = numberOf("DRAW", 0) != 0;

// The share's own thousand begins behind it. SEED chooses among as many as an int can count.
int seedBefore(int share) {
  constexpr int kSeeds = 1000, kThousands = std::numeric_limits<int>::max() / kSeeds;
  const auto chosen = static_cast<unsigned>(numberOf("SEED", 0));  // atoi makes great ones negative
  return static_cast<int>((int64_t{chosen} * kShares + share) % kThousands) * kSeeds;
}

// The player "midway" is in the middle of the tutorial, or has some levels, but no guild, little
// stamina and a fruit that gives more.
std::string startOf(const std::string& player, int seed, bool guided) {
  constexpr int kGuides[] = {5,  6,  10, 13, 61, 8,  18,    15,    19,     21,    14,
                             22, 24, 25, 38, 39, 53, 70100, 80400, 280000, 210001};
  if (player == "tutorial") return player;
  if (player != "midway") return "road " + player;
  if (guided) return fmt::format("road city; guide {}", kGuides[seed % std::ssize(kGuides)]);
  return fmt::format("road city; gm 6 {}; gm 15 {}; gm 27 22007,3; gm 101 20,8; gm 7 {}; home",
                     20 + seed % 7 * 5, 105 + seed % 3 * 100, seed % 2 ? "0" : "3000,500000,50000");
}

// Its steps, as far as the client and a server that is there can agree.
std::vector<std::string> honestStepsOf(const std::string& file) {
  const std::set<std::string> kDishonest{"push", "elsewhere", "server", "battle", "gallery"};
  std::vector<std::string> steps;
  bool honest = true;
  playRoad(readFile(file), file, [&](const std::string& step, Words& words) {
    const std::string line = step + " " + words.rest();
    honest &= !kDishonest.contains(step);
    if (honest) steps.push_back(line);
  });
  return steps;
}

// Takes every picture, and spares the time for its pixels.
class BlindRenderer : public SoftRenderer {
  void begin() override {}
  void drawQuads(const DeviceTexture*, std::span<const Vertex>, const std::optional<Rect>&,
                 Blend) override {}
};

class Monkeys : public testing::TestWithParam<Share> {
 protected:
  using Kinds = std::set<std::string>;
  using Modules = std::vector<std::string>;

  static void noteScreens(Play& play, Kinds& kinds) {
    for (const std::string& kind : screensShown(play.driver().director())) kinds.insert(kind);
  }

  // Prints how far it has come. A failure names the road on which plorx-drive finds it again.
  bool walk(Play& play, std::string& road, int seed, int steps) {
    road += fmt::format("; monkey {} {}; home; amounts", seed, steps);
    int taken = 0;
    const auto look = [&] {
      // Not before: roads are written for a client that paints nothing ahead.
      if (Director& director = play.driver().director(); kDraws && !director.easel()) {
        director.setRenderer(&m_renderer);
      }
      if (++taken % 4 == 0) noteScreens(play, m_reached);
      return false;
    };
    bool sound = true;
    Battles battles;
    try {
      battles = playMonkey(play, seed, steps, {.enough = look});
      play.playSteps("home\namounts", "afterwards");
    } catch (const std::exception& error) {
      ADD_FAILURE() << road << "\n"
                    << error.what() << "\nshown then:\n"
                    << play.driver().tree().substr(0, 2000);
      sound = false;
    }
    fmt::print("{} steps with seed {}, {} battles, {} hastened\n", taken, seed, battles.entered,
               battles.hastened);
    std::fflush(stdout);
    return sound;
  }

  static std::unique_ptr<Play> begin(std::string road) {
    std::ranges::replace(road, ';', '\n');
    auto play =
        std::make_unique<Play>(Play::Options{.source = PLORX_SOURCE_DIR, .pictures = false});
    play->playSteps(road, "beginning");
    return play;
  }

  void TearDown() override {
    if (kThorough) fmt::print("reached: {}\n", fmt::join(m_reached, " "));
  }

  BlindRenderer m_renderer;
  Kinds m_reached;
};

// From where a player begins, and then from within each module. In the environment, SEED=N walks
// other ways and PERCENT=N fewer. DRAW=1 paints and draws every frame, as a window does; a seed
// then does not repeat, for the loaders wait for the painters. The few seeds of every day are the
// roads monkey*.road.
TEST_P(Monkeys, BreakNothingAndComeHomeWithWhatIsTheirs) {
  if (!kThorough) GTEST_SKIP() << "only with PLORX_LONG=1";
  const auto& [player, share] = GetParam();
  const int percent = numberOf("PERCENT", 100);
  int seed = seedBefore(share);
  for (int walks = 0; walks * 100 < kWalks * percent; ++walks) {
    std::string road = startOf(player, ++seed, walks % 3 > 0);
    walk(*begin(road), road, seed, kStepsOfWalk);
  }
  const Kinds roamed = m_reached;
  std::unique_ptr<Play> play = begin("");
  for (const std::string& module : player == "tutorial" ? Modules{} : screensOf(share)) {
    std::string road = startOf(player, seed, false);
    play.reset();
    play = begin(road);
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

INSTANTIATE_TEST_SUITE_P(, Monkeys, sharesOf({"tutorial", "city", "midway", "veteran"}),
                         nameOfShare);

class MonkeysOnRoads : public Monkeys {};

TEST_P(MonkeysOnRoads, TakeOverAnywhere) {
  if (!kThorough) GTEST_SKIP() << "only with PLORX_LONG=1";
  const int share = std::get<1>(GetParam());
  int seed = seedBefore(share);
  std::mt19937 random(static_cast<unsigned>(seed));
  for (int place = 0; const std::string& name : roads()) {
    if (place++ % kShares != share) continue;
    const auto steps = honestStepsOf(PLORX_SOURCE_DIR "/tests/roads/" + name + ".road");
    if (steps.empty()) continue;
    for (int taken = 0; taken * 100 < kTakeovers * numberOf("PERCENT", 100); ++taken) {
      const auto end = steps.begin() + 1 + static_cast<int>(random() % steps.size());
      std::string road = fmt::format("{}", fmt::join(steps.begin(), end, "; "));
      walk(*begin(road), road, ++seed, kStepsOfTakeover);
    }
  }
}

INSTANTIATE_TEST_SUITE_P(, MonkeysOnRoads, sharesOf({"roads"}), nameOfShare);

// Only a mode's answers tell of its currency, so none of them may be refused or lost here.
TEST(MonkeyInModes, SeesTheServersAmountInEveryBar) {
  if (!kThorough) GTEST_SKIP() << "only with PLORX_LONG=1";
  int seed = seedBefore(0);
  for (const std::string module :
       {"MODULE_LGS", "MODULE_DBDH", "MODULE_PMXS", "MODULE_TS", "MODULE_XM"}) {
    const std::unique_ptr<Play> play = arrive("veteran");
    int compared = 0;
    for (int visit = 0; visit * 100 < kVisits * numberOf("PERCENT", 100); ++visit) {
      SCOPED_TRACE(fmt::format("{}, visit {}", module, visit));
      play->playSteps("open " + module + "\nwait 2", module);
      int taken = 0;
      const auto compare = [&] {
        if (++taken % 5 == 0) compared += checkBars(*play);
        return false;
      };
      playMonkey(*play, ++seed, kStepsOfVisit,
                 {.troubles = false, .patient = true, .enough = compare});
      play->playSteps("home\namounts", module);
      fmt::print("{} steps with seed {}, {} amounts compared in {}\n", taken, seed, compared,
                 module);
    }
    EXPECT_GT(compared, 0) << module;
  }
}

}  // namespace
}  // namespace plorx::drive
