#include <fmt/format.h>
#include <google/protobuf/message.h>

#include "AllModules.h"
#include "drive/Driver.h"
#include "drive/Monkey.h"
#include "drive/Outside.h"
#include "drive/WayHome.h"
#include "Filler.h"
#include "net/MessageFamily.h"
#include "net/MsgType.h"
#include "player/guide/GuideManager.h"

namespace plorx::drive {
namespace {

// Without these nobody gets in, and the tutorial would lead him elsewhere.
constexpr int kSpared[] = {msgType_Account, msgType_RoleBrief, msgType_Guide};
// One field in so many is changed: few changes get furthest into a screen.
constexpr unsigned kRarities[] = {3, 10, 1, 40};

// The server's own answers, with odd values in place of some of the true ones.
void distort(Outside& outside, unsigned seed) {
  outside.distort([filler = Filler(seed, kThorough), seed](int id, std::string& body) mutable {
    const MessageFamily* family = MessageFamily::find(id);
    if (!family || std::ranges::count(kSpared, id) > 0) return;
    const std::unique_ptr<google::protobuf::Message> answer(family->answer->New());
    answer->ParseFromString(body);
    filler.spoil(*answer, kRarities[seed % std::size(kRarities)]);
    body = answer->SerializeAsString();
  });
}

struct OddAnswers : testing::TestWithParam<Share> {};

// Every other round begins with a login on such answers: many modules ask for nothing and show what
// that has brought. In the environment, SEED=N is the first round and ROUNDS=N their number.
TEST_P(OddAnswers, NoModuleCrashesOrLosesItsWayOut) {
  const auto& [road, share] = GetParam();
  const int first = numberOf("SEED", 0), rounds = numberOf("ROUNDS", kThorough ? 8 : 1);
  for (int round = first; round < first + rounds; ++round) {
    std::unique_ptr<Play> play = arrive(road);
    bool loggedIn = (round + share) % 2 == 0;
    for (int seed = round * 101; const std::string& module : screensOf(share)) {
      if (kThorough) fmt::print(stderr, "round {}, {}\n", round, module);
      try {
        if (!play) play = arrive(road);
        if (!std::exchange(loggedIn, true)) {
          play->restart("");
          distort(play->outside(), static_cast<unsigned>(round * kShares + share) / 2 * 2 + 1);
          goHome(*play);
        }
        distort(play->outside(), static_cast<unsigned>(++seed));
        play->playSteps("open " + module, "visit");
        play->driver().calm();
        playMonkey(*play, seed, kThorough ? 40 : 4, {.troubles = false});
        play->driver().calm();
        play->outside().distort({});
        goHome(*play);
      } catch (const std::exception& error) {
        ADD_FAILURE() << fmt::format("round {}, {}: {}", round, module, error.what());
        play.reset();
      }
    }
  }
}

struct OddAnswersOnRoads : testing::TestWithParam<int> {};

// Deep in the modes, their battles and results, from a tap of each road onwards.
TEST_P(OddAnswersOnRoads, NothingCrashesOrLosesItsWayOut) {
  if (!kThorough) GTEST_SKIP() << "only with PLORX_LONG=1";
  const int first = numberOf("SEED", 0);
  for (int seed = first; seed < first + numberOf("ROUNDS", 2); ++seed) {
    for (const std::string& road : Detour::roadsOf(GetParam())) {
      fmt::print(stderr, "round {}, {}\n", seed, road);
      try {
        const auto mixed = static_cast<unsigned>(std::hash<std::string>()(road) + seed);
        Detour detour(road, mixed);
        Play& play = *detour.play;
        distort(play.outside(), mixed);
        while (detour.goOn(play)) continue;
        playMonkey(play, seed, 25, {.troubles = false});
        play.outside().distort({});
        // The tutorial leaves no way but forward, on which the server may now refuse him.
        if (GuideManager::getInstance().getGuideTag()) goHome(play);
      } catch (const std::exception& error) {
        ADD_FAILURE() << fmt::format("round {}, {}: {}", seed, road, error.what());
      }
    }
  }
}

INSTANTIATE_TEST_SUITE_P(, OddAnswersOnRoads, testing::Range(0, kShares));
INSTANTIATE_TEST_SUITE_P(, OddAnswers, sharesOf(playersToTry()), nameOfShare);

}  // namespace
}  // namespace plorx::drive
