#include <fmt/format.h>
#include <gmock/gmock.h>

#include <set>

#include "AllModules.h"
#include "drive/Driver.h"
#include "drive/Items.h"
#include "drive/Monkey.h"
#include "drive/Outside.h"
#include "drive/Sight.h"
#include "drive/WayHome.h"
#include "engine/base/Guard.h"
#include "engine/controls/Widget.h"
#include "engine/draw/SpriteFrame.h"
#include "engine/nodes/Label.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "player/AnsDataManager.h"
#include "player/GameRole.h"
#include "runtime/ErrorCodes.h"
#include "startup/Logout.h"
#include "ui/MaskLayer.h"
#include "ui/ModulesManager.h"
#include "widgets/Rewards.h"
#include "widgets/Screen.h"

namespace plorx::drive {
namespace {

// What happens to a request. Only in the last case has the server carried it out.
enum Fault { ServerDies, ThrownOut, ServerDiesBeforeItAnswers };
constexpr const char* kFaultNames[] = {"the server dies", "thrown out", "the answer is lost"};

constexpr double kTimeOut = 6.5;  // after which the client asks again
constexpr double kEffects = 3;    // between an answer and the reward that it tells of
constexpr int kMostTaps = 12, kAllThatFollow = 1000;

// The screens that say that something has been gained.
constexpr const char* kRewards[] = {"CommonAwardLayer",  "GainHeroLayer",    "VictoryLayer",
                                    "ArenaVictoryLayer", "RewardView",       "MountainCleanDrop",
                                    "ForgeResultDialog", "RankResultDialog", "BreakThroughDialog"};

using Texts = std::set<std::string>;

// A player to whom things go wrong, and who must come home each time with what is his.
class Unlucky {
 public:
  explicit Unlucky(const std::string& road) : m_play(arrive(road)) {}
  explicit Unlucky(Detour& detour) : m_play(std::move(detour.play)) {}

  // The number of requests that the module opens with.
  int visit(const std::string& module) {
    const size_t before = outside().sent().size();
    open(module);
    driver().calm();
    const size_t requests = outside().sent().size() - before;
    comeHome();
    return static_cast<int>(requests);
  }

  void sufferWhileOpening(const std::string& module, int request, Fault fault) {
    prepare(fault, request);
    open(module);
    for (int frames = 0; frames < 30 && !hasStruck(fault); ++frames) driver().frame();
    suffer(fault, 0);
  }

  // With the first request that random taps bring about. Without one he is thrown out unasked.
  void sufferWhilePlaying(const std::string& module, int seed, Fault fault) {
    open(module);
    driver().calm();
    prepare(fault, 0);
    int rewards = rewardsShown();
    const auto struck = [&] {
      if (!hasStruck(fault)) rewards = rewardsShown();
      return hasStruck(fault) || driver().director().ended();
    };
    playMonkey(*m_play, seed, kMostTaps, {.troubles = false, .enough = struck});
    if (fault == ThrownOut && !hasStruck(fault)) {
      outside().pushCode(errorcodes::ERROR_OFFLINE_SINCE_IDLE);
    }
    suffer(fault, rewards);
  }

  // With the next request of a road. What he has earned before may show now, and once more on the
  // screen to which he returns from a battle.
  void sufferOnTheWay(Detour& detour, Fault fault, bool otherDevice) {
    driver().calm();
    driver().wait(kEffects);
    prepare(fault, 0);
    int rewards = rewardsShown();
    while (!hasStruck(fault) && detour.goOn(*m_play)) {
      for (int frames = 0; frames < 20 && !hasStruck(fault); ++frames) {
        rewards = std::max(rewards, rewardsShown());
        driver().frame();
      }
    }
    suffer(fault, rewards, otherDevice);
  }

  // He logs out in the last module, while it waits for an answer, and a new player logs in. That
  // one may see no text or picture of the former's which he does not see after a fresh start as
  // well.
  void handOver(const std::vector<std::string>& modules) {
    const std::vector<Texts> former = read(modules);
    outside().delay(Outside::kAny, 2, 1);
    open(modules.back());
    driver().wait(0.2);
    logoutLogic();
    outside().delay(Outside::kAny, 0, 0);
    m_play->playOther("parts/nextPlayer");
    const std::vector<Texts> next = read(modules);
    checkAmounts(*m_play);
    m_play->playOther("parts/resume");
    const std::vector<Texts> fresh = read(modules);
    std::string left;
    for (size_t i = 0; i < modules.size(); ++i) {
      for (const std::string& text : next[i]) {
        if (former[i].contains(text) && !fresh[i].contains(text))
          left += "\n  " + modules[i] + text;
      }
    }
    if (!left.empty()) throw ScriptError("the next player reads the former one's" + left);
  }

 private:
  Driver& driver() { return m_play->driver(); }
  Outside& outside() { return m_play->outside(); }

  void open(const std::string& module) { m_play->playSteps("open " + module, "visit"); }

  void comeHome() {
    goHome(*m_play);
    m_play->checkNothingWaits();
  }

  void prepare(Fault fault, int passing) {
    if (fault == ServerDiesBeforeItAnswers) return outside().delay(Outside::kAny, 600, 1);
    outside().refuseAfter(
        passing, fault == ThrownOut ? errorcodes::ERROR_OFFLINE_DIFF_HANDLE : Outside::kLost,
        kAllThatFollow);
  }

  bool hasStruck(Fault fault) {
    return fault == ServerDiesBeforeItAnswers ? outside().holdsAnswers() : outside().refused() > 0;
  }

  void suffer(Fault fault, int rewardsBefore, bool otherDevice = false) {
    const bool dies = fault != ThrownOut && hasStruck(fault);
    if (fault == ThrownOut && hasStruck(fault)) {
      driver().wait(0.3);
      if (driver().tryTap("errorcode/btn_ok")) driver().frame();
    }
    outside().refuseAfter(0, 0);
    outside().delay(Outside::kAny, 0, 0);
    if (dies) kThorough ? m_play->stopServer() : outside().setServerAway(true);
    // In turn he hardly notices, and is asked whether to try again.
    for (int timeOuts = dies ? ++m_deaths % 2 * 3 : 0; timeOuts > 0; --timeOuts) {
      m_play->skipTime(kTimeOut);
    }
    driver().wait(kThorough ? 2 : 0.3);
    if (rewardsShown() > rewardsBefore) throw ScriptError("shows a reward that was not given");
    if (dies) {
      kThorough ? m_play->startServer() : outside().setServerAway(false);
      m_play->skipTime(kTimeOut);
    }
    goHome(*m_play);
    m_play->skipTime(kTimeOut);  // the road itself may have lost an answer
    m_play->checkNothingWaits();
    // A new server tells the amounts of whom it has heard, and a new connection what was missed.
    if (kThorough) visit("MODULE_MAIN_SCENE");
    // What the lost answer has told, or his other device has done, only a login tells.
    if (fault == ServerDiesBeforeItAnswers || otherDevice) startAgain(*m_play);
    checkAmounts(*m_play);
  }

  int rewardsShown() {
    const Director& director = driver().director();
    // A draw's screen opens before the answer, and shows its places with the prizes.
    size_t count = findShown(director, "slot_single").size();
    for (const std::string& kind : screensShown(director))
      count += std::ranges::count(kRewards, kind);
    return static_cast<int>(count);
  }

  std::vector<Texts> read(const std::vector<std::string>& modules) {
    std::vector<Texts> all;
    for (const std::string& module : modules) {
      open(module);
      driver().calm();
      Texts& texts = all.emplace_back();
      for (const Sighting& seen : lookAt(driver().director())) {
        const std::string text = seen.node->shownText();
        if (!text.empty()) texts.insert(describe(*seen.node) + ": " + text);
        const auto* widget = dynamic_cast<const Widget*>(seen.node.get());
        if (widget && widget->picture()) {
          texts.insert(describe(*widget) + " shows " + widget->picture()->texture->name());
        }
      }
      comeHome();
    }
    return all;
  }

  std::unique_ptr<Play> m_play;
  int m_deaths = 0;
};

class Faults : public testing::TestWithParam<Share> {
 protected:
  // After a failure, and once he has handed over, the player begins anew.
  Unlucky& player() {
    if (!m_player) m_player.emplace(std::get<0>(GetParam()));
    return *m_player;
  }
  std::vector<std::string> modules() {
    player();
    return screensOf(std::get<1>(GetParam()));
  }
  void attempt(const std::string& what, const std::function<void()>& play) {
    try {
      play();
    } catch (const std::exception& error) {
      ADD_FAILURE() << what << ": " << error.what();
      m_player.reset();
    }
  }

  std::optional<Unlucky> m_player;
};

// The short form takes the faults in turn, one for the opening and another for a tap.
TEST_P(Faults, LeaveNobodyStuckAndGiveNothing) {
  for (int turn = 0; const std::string& module : modules()) {
    int requests = 1;
    if (kThorough) attempt(module, [&] { requests = player().visit(module); });
    ++turn;
    for (const Fault fault : {ServerDies, ThrownOut, ServerDiesBeforeItAnswers}) {
      const bool last = fault == ServerDiesBeforeItAnswers, opening = fault == turn % 2;
      if (last && !kThorough) continue;
      const std::string what = fmt::format("{}: {}", module, kFaultNames[fault]);
      for (int request = 0; request < (kThorough ? requests : opening) && !last; ++request) {
        attempt(fmt::format("{} at request {}", what, request + 1),
                [&] { player().sufferWhileOpening(module, request, fault); });
      }
      for (int round = 0; round < (kThorough ? 2 : !opening); ++round) {
        attempt(what,
                [&] { player().sufferWhilePlaying(module, turn * 10 + fault * 2 + round, fault); });
      }
    }
  }
}

// The short form logs out once, after all modules; the thorough one in each.
TEST_P(Faults, NothingOfTheFormerRoleShows) {
  if (std::get<0>(GetParam()) != "veteran") return;
  const std::vector<std::string> all = modules();
  if (!all.empty()) attempt("all", [&] { player().handOver(all); });
  for (const std::string& module : kThorough ? all : std::vector<std::string>{}) {
    m_player.reset();
    attempt(module, [&] { player().handOver({module}); });
  }
}

INSTANTIATE_TEST_SUITE_P(, Faults, sharesOf(playersToTry()), nameOfShare);

bool hasOtherDevice(const std::string& road) {
  return std::ranges::any_of(Detour::stepsOf(road), [](const std::string& step) {
    return step.starts_with("elsewhere ");
  });
}

struct FaultsOnRoads : testing::TestWithParam<int> {};

// Deep in the modes, their battles and results. SEED=N and ROUNDS=N choose other places.
TEST_P(FaultsOnRoads, LeaveNobodyStuckAndGiveNothing) {
  if (!kThorough) GTEST_SKIP() << "only with PLORX_LONG=1";
  const int first = numberOf("SEED", 0);
  for (int seed = first; seed < first + numberOf("ROUNDS", 3); ++seed) {
    for (const std::string& road : Detour::roadsOf(GetParam())) {
      fmt::print(stderr, "round {}, {}\n", seed, road);
      const auto mixed = static_cast<unsigned>(std::hash<std::string>()(road) + seed);
      const auto fault = static_cast<Fault>(mixed % std::size(kFaultNames));
      std::optional<Detour> detour;
      try {
        Unlucky(detour.emplace(road, mixed)).sufferOnTheWay(*detour, fault, hasOtherDevice(road));
      } catch (const std::exception& error) {
        ADD_FAILURE() << fmt::format("round {}, {}: {} at `{}`: {}", seed, road, kFaultNames[fault],
                                     detour ? detour->lastStep() : "", error.what());
      }
    }
  }
}

INSTANTIATE_TEST_SUITE_P(, FaultsOnRoads, testing::Range(0, kShares));

// Asks the server when it opens, and has the fault that it is given.
struct Specimen : Screen {
  using Flaw = std::function<void(Specimen&)>;
  explicit Specimen(const Flaw& refused) : Screen("errorcode") {
    bindClose("btn_ok", "关闭");
    AnsDataManager::getInstance().reqRank(1, onAnswer([] {}, [=, this](int) { refused(*this); }));
  }
};

TEST(FaultsExamination, FindsWhatItIsThereFor) {
  Unlucky player("city");
  const std::pair<Specimen::Flaw, std::string> cases[] = {
      {[](Specimen&) {}, "nothing"},
      {[](Specimen&) { showAward({{22001, 1}}); }, "not given"},
      {[](Specimen&) { ++GameRole::getRole().jinqian; }, "the amounts differ"},
      {[](Specimen& screen) { screen.addChild(make<MaskLayer>(Rect{}), 99); }, "no way leads"},
  };
  for (const auto& [flaw, finding] : cases) {
    ModulesManager::getInstance().addPopup(
        999, [flaw](const ModuleRequest&) { return make<Specimen>(flaw); });
    std::string found = "nothing";
    try {
      player.sufferWhileOpening("999", 0, ThrownOut);
    } catch (const ScriptError& error) {
      found = error.what();
    }
    EXPECT_NE(found.find(finding), std::string::npos) << found;
    if (finding == "not given") player.visit("MODULE_MAIN_SCENE");
  }
}

// Puts a name into every scene, as long as the client runs.
void haunt(const std::string& name) {
  Director::get().scheduler().addOnce(nullptr, 0.1, [name] {
    Scene* scene = Director::get().runningScene();
    if (scene && !scene->getChildByName("ghost")) {
      const Ref<Label> label = make<Label>(name, TextStyle{});
      label->setName("ghost");
      label->setPosition(100, 100);
      scene->addChild(label);
    }
    haunt(name);
  });
}

TEST(FaultsExamination, FindsWhatIsLeftOfTheFormerRole) {
  if (!kThorough) GTEST_SKIP() << "only with PLORX_LONG=1";
  Unlucky player("veteran");
  haunt(GameRole::getRole().nickName);
  EXPECT_THAT([&] { player.handOver({"MODULE_YX"}); },
              testing::ThrowsMessage<ScriptError>(testing::HasSubstr("'ghost'")));
}

}  // namespace
}  // namespace plorx::drive
