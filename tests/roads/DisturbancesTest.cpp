#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <regex>
#include <span>

#include "AllModules.h"
#include "Course.h"
#include "drive/Driver.h"
#include "drive/Outside.h"
#include "drive/Sight.h"
#include "drive/WayHome.h"
#include "engine/controls/Button.h"
#include "engine/scene/Director.h"
#include "engine/scene/Node.h"
#include "msggm.pb.h"
#include "net/MsgType.h"
#include "net/Poll.h"
#include "player/GameRole.h"
#include "ui/ModulesManager.h"
#include "ui/News.h"
#include "widgets/Screen.h"

namespace plorx::drive {
namespace {

const std::string kLine = "text_info { msg_type: 1 content: \"九九\" author_name: \"乙\" } ";
// The chat shows nothing else then, so that one more line changes no word of it.
const std::string kFullChat = "push Chat opt: 1 text_list { " + kLine + kLine + kLine + kLine +
                              kLine + kLine + kLine + kLine + "}";
// None of them tells anything new.
const std::vector<std::string> kMessages = {
    "push Chat opt: 1 text_list { " + kLine + "}",
    "push Notify mask: 1 role_change {}",
    "push Napsack opt: 2",
    "push Equip opt: 2",
    "push Trump opt: 2",
    "push Card opt: 2",
    "push Card opt: 8",
    "push Notice id: 5 argu_list { type: 1000 str_list: \"安\" }",
    "told Card opt: 1",
    "told Napsack opt: 1",
    "told Equip opt: 1",
    "told Trump opt: 1",
    "told Instance opt: 1",
    "told Guide opt: 1",
    "told Vip opt: 1",
    "told Task opt: 4",
    "told Mail opt: 10",
    "told Friend opt: 18",
    "told FairyauCastle opt: 1",
    "told Arena opt: 13",
    "told ActRed opt: 1",
    "told FirstCharge opt: 1",
    "told Risk opt: 1",
    "told Cave opt: 1",
    "told Income opt: 1",
    "told Matrix opt: 1"};
const std::vector<std::string> kNews = {"gm 27 17,100",           // silver
                                        "gm 27 20045,1",          // a soul, which wakes no button
                                        "gm 1010 22001,1",        // a letter
                                        "gm 1013",                // a stranger would be his friend
                                        "gm 1015 1",              // a member leaves
                                        "gm 1022 3",              // he is beaten in the arena
                                        "told TeamLevel opt: 1",  // which may end a tip
                                        // His hall hears below a popup of what he has just done.
                                        "told Fairyau opt: 1", "told Fairyau opt: 21"};
const std::vector<std::string> kPauses = {"0.1", "0.2", "0.3"};

constexpr int kBusy = 9;  // the server's code

const Disturbance kDisturbances[] = {
    {.name = "message",
     .first = kFullChat,
     .steps = "VARIANT\ntap PLACE",
     .variants = kMessages,
     .effect = Disturbance::None},
    // It comes while the finger is down.
    {.name = "pressed",
     .first = kFullChat,
     .steps = "hold PLACE\nVARIANT\nrelease",
     .variants = kMessages,
     .effect = Disturbance::None,
     .idle = "hold PLACE\nwait 0.3\nrelease"},
    // It is under way at the tap, and arrives before the answer.
    {.name = "crossing",
     .first = kFullChat,
     .steps = "late any 1.5 1\nVARIANT\ntap PLACE",
     .variants = kMessages,
     .effect = Disturbance::None},
    {.name = "news",
     .steps = "VARIANT\ntap PLACE",
     .variants = kNews,
     .effect = Disturbance::Values},
    // Somebody pays for him elsewhere, and he can afford more than before.
    {.name = "toppedUp",
     .steps = "VARIANT\ntap PLACE",
     .variants = {"told Vip opt: 4 charge_id: 2"},
     .onlyWherePaid = true},
    {.name = "dissolved", .steps = "VARIANT\ntap PLACE", .variants = {"gm 1015 2"}},
    {.name = "late", .first = "late any 0.9 10000", .effect = Disturbance::None},
    // The client asks again, and auto-battle gives up.
    {.name = "slow", .steps = "late any 6 1\ntap PLACE", .effect = Disturbance::Loss},
    {.name = "second",
     .first = "late any 0.5 10000",
     .steps = "twice PLACE VARIANT",
     .variants = kPauses},
    {.name = "both", .steps = "both PLACE VARIANT", .variants = {Disturbance::kOther}},
    {.name = "busy", .refusal = kBusy},
    // With a reason that fits what is asked, as after what his other device has done.
    {.name = "refused", .refusal = Outside::kFitting},
    // After the guard against double taps, and before the answer.
    {.name = "again",
     .first = "late any 0.9 10000",
     .steps = "tap PLACE\nwait 0.5\nagain",
     .effect = Disturbance::None,
     .idle = "tap PLACE\nwait 0.5"},
    // A popup stands over the finger for a moment; what it has pressed is tapped afterwards.
    {.name = "covered",
     .steps = "hold PLACE\nopen 999\nwait 0.1\nrelease\nwait 0.4\ntap PLACE",
     .effect = Disturbance::None,
     .idle = "open 999\nwait 2\ntap PLACE"},
    {.name = "back", .steps = "tap PLACE\nwait VARIANT\nkey back", .variants = kPauses},
    {.name = "waiting",
     .first = "late any 0.5 10000",
     .steps = "tap PLACE\nwait VARIANT\nkey back",
     .variants = kPauses},
    // Between the request and its answer, or after that and before what else it has brought.
    {.name = "cut",
     .steps = "break VARIANT\ntap PLACE",
     .variants = {"0", "1", "2"},
     .effect = Disturbance::Loss},
    {.name = "turned", .first = "turned"},
    {.name = "device",
     .steps = "device VARIANT\ntap PLACE",
     .variants = {"+1h", "-1h", "+24h", "-24h"}},
    {.name = "slept", .steps = "clock +3h\ntap PLACE"},
    {.name = "midnight", .steps = "clock 00:00\ntap PLACE", .onlyWherePaid = true},
};

// A countdown or an hour, in which two clients may differ by what they have done before.
Looks withoutTimes(const Looks& looks) {
  static const std::regex kTimes("\\d+:\\d+(:\\d+)?");
  Looks rest;
  for (const std::string& look : looks) rest.insert(std::regex_replace(look, kTimes, "0:00"));
  return rest;
}

// Comes over everything, also over what has to be read first.
struct Notice : Screen {
  Notice() : Screen("errorcode") {
    setTag(kNewsTag);
    ui.after("read", 0.3, [this] { close(); });
  }
};

// In the environment, DISTURBANCE=back chooses one, FROM=7 the tap with which it begins, and SEED=N
// other pauses and messages.
void disturb(const std::string& name, const std::deque<std::string>& road) {
  const char* only = std::getenv("DISTURBANCE");
  const auto seed = static_cast<unsigned>(numberOf("SEED", 0));
  fmt::print(stderr, "{}\n", name);
  Course course(road, [] {
    ModulesManager::getInstance().addPopup(999,
                                           [](const ModuleRequest&) { return make<Notice>(); });
  });
  fmt::print(stderr, "{}: {} taps, to `{}`\n", name, course.taps(), course.end());
  for (const Disturbance& disturbance : kDisturbances) {
    if (only && disturbance.name != only) continue;
    for (auto from = static_cast<size_t>(numberOf("FROM", 0)); from < course.taps();) {
      const std::string again =
          fmt::format("{} DISTURBANCE={} FROM={} SEED={}", name, disturbance.name, from, seed);
      fmt::print(stderr, "{}\n", again);
      const Course::Outcome outcome = course.disturb(disturbance, from, seed);
      if (!outcome.fault.empty()) {
        ADD_FAILURE() << again << ", at " << outcome.lastTap << ": " << outcome.fault;
      }
      from = outcome.next;
    }
  }
}

struct Disturbances : testing::TestWithParam<int> {};

// ROAD=mail in the environment chooses a road.
TEST_P(Disturbances, BreakNothingAndCostNothing) {
  if (!kThorough) GTEST_SKIP() << "only with PLORX_LONG=1";
  for (const std::string& road : Detour::roadsOf(GetParam())) {
    disturb("ROAD=" + road, Detour::stepsOf(road));
  }
}

INSTANTIATE_TEST_SUITE_P(, Disturbances, testing::Range(0, kShares));

// A road of random taps into a module. What he has not tapped yet comes first.
std::deque<std::string> stroll(const std::string& road, const std::string& module, unsigned seed) {
  constexpr int kTaps = 12;
  // Heads in the chat are counted, too, where one is tapped by its number.
  std::deque<std::string> steps{"road " + road, kFullChat, "open " + module};
  const std::unique_ptr<Play> play = arrive(road);
  for (size_t step = 1; step < steps.size(); ++step) play->playSteps(steps[step], "stroll");
  std::mt19937 random(seed);
  std::set<std::string> tapped;
  for (int taps = 0; taps < kTaps && !play->driver().director().ended(); ++taps) {
    settle(*play);
    std::vector<std::string> places;
    for (const Sighting& control : withinReach(play->driver().director())) {
      const std::string place = placeOf(play->driver().director(), *control.node);
      if (!place.empty() && !tapped.contains(place)) places.push_back(place);
    }
    std::ranges::shuffle(places, random);
    const auto place =
        std::ranges::find_if(places, [&](auto& one) { return play->driver().tryTap(one); });
    if (place == places.end()) break;
    tapped.insert(*place);
    steps.push_back("tap " + *place);
  }
  return steps;
}

struct Strolls : testing::TestWithParam<Share> {};

// The same off the roads: with each SEED=N another way into every module.
TEST_P(Strolls, BreakNothingAndCostNothing) {
  if (!kThorough) GTEST_SKIP() << "only with PLORX_LONG=1";
  const auto& [road, share] = GetParam();
  std::unique_ptr<Play> client = arrive(road);
  const std::vector<std::string> modules = screensOf(share);
  client.reset();
  for (const std::string& module : modules) {
    try {
      const auto steps = stroll(road, module, static_cast<unsigned>(numberOf("SEED", 0)));
      disturb(fmt::format("MODULE={} `{}`", module, fmt::join(steps, "; ")), steps);
    } catch (const std::exception& error) {
      ADD_FAILURE() << module << ": " << error.what();
    }
  }
}

INSTANTIATE_TEST_SUITE_P(, Strolls, sharesOf({"city", "veteran"}), nameOfShare);

// Each tap on its button pays some silver, the second one closes it. Has the flaw that it is given.
struct Specimen : Screen {
  using Flaw = std::function<void(Specimen&)>;
  explicit Specimen(const Flaw& flaw) : Screen("errorcode") {
    ui["btn_ok"].as<Button>().setClickHandler([this] {
      pay();
      if (++m_taps == 2) close();
    });
    flaw(*this);
  }
  using Screen::onNewDay;
  using Screen::onPush;
  using Screen::ui;

  std::function<void()> pay = [this] {
    constexpr int kGive = 27;
    MsgReqGM order;
    order.set_opt(kGive);
    order.set_token(std::to_string(GameRole::getRole().gid));
    order.set_request("17,-5");
    request(msgType_Gm, order, {this, [] {}});
  };

 private:
  int m_taps = 0;
};

// The one part of this that every test run plays, with the first two flaws.
TEST(DisturbancesExamination, FindsWhatItIsThereFor) {
  const std::tuple<std::string, Specimen::Flaw, std::string> cases[] = {
      {"message",
       [](Specimen& screen) { screen.onPush({msgType_Equip}, [&screen] { screen.close(); }); },
       "takes away"},
      {"second", [](Specimen& screen) { screen.pay = polling(screen.pay); }, "were paid"},
      {"both",
       [](Specimen& screen) {
         screen.pay = polling(screen.pay);
         screen.ui["errorcode"].bindTouch("又付", screen.pay);
       },
       "were paid"},
      {"waiting",
       [](Specimen& screen) {
         Director::get().events().listen(kBackKeyEvent, screen,
                                         [&screen](const std::any&) { screen.close(); });
       },
       "the road ends"},
      {"midnight", [](Specimen& screen) { screen.onNewDay(screen.pay); }, "were paid"},
      {"back", [](Specimen&) {}, ""},
  };
  Specimen::Flaw flaw = [](Specimen&) {};
  Course course({"road city", "open 999", "tap btn_ok", "wait 1", "tap btn_ok"}, [&flaw] {
    ModulesManager::getInstance().addPopup(
        999, [&flaw](const ModuleRequest&) { return make<Specimen>(flaw); });
  });
  constexpr unsigned kEquipment = 3;  // the seed that begins with this message
  for (const auto& [name, given, finding] :
       std::span(cases).first(kThorough ? std::size(cases) : 2)) {
    flaw = given;
    const Disturbance& disturbance = *std::ranges::find(kDisturbances, name, &Disturbance::name);
    const std::string found = course.disturb(disturbance, 0, kEquipment).fault;
    EXPECT_TRUE(finding.empty() ? found.empty() : found.find(finding) != found.npos)
        << name << ": " << found;
  }
}

struct Sleepers : testing::TestWithParam<Share> {};

// What a module says after a day and a night on the table, and what a client says that has just
// been started.
TEST_P(Sleepers, ReadWhatANewcomerReads) {
  if (!kThorough) GTEST_SKIP() << "only with PLORX_LONG=1";
  const auto& [road, share] = GetParam();
  std::unique_ptr<Play> play = arrive(road);
  for (int nights = 0; const std::string& module : screensOf(share)) {
    fmt::print(stderr, "{}\n", module);
    try {
      if (!play) play = arrive(road);
      const auto read = [&] {
        settle(*play);
        return withoutTimes(looksOf(play->driver().director()));
      };
      play->playSteps("open " + module, "visit");
      settle(*play);
      // Every other night the server is busy with all who ask at once.
      const int busy = nights++ % 2 == numberOf("SEED", 0) % 2 ? 0 : kBusy;
      play->outside().refuseAfter(0, busy, 1000);
      play->playSteps("clock 10:00\nwait 4", "night");
      play->outside().refuseAfter(0, 0);
      if (busy) play->playSteps("wait 40", "night");
      const Looks asleep = read();
      goHome(*play);
      play->playOther("parts/resume");
      settle(*play);
      play->playSteps("open " + module, "visit");
      const Looks fresh = read();
      const std::string old = lost(asleep, fresh), missed = lost(fresh, asleep);
      if (!old.empty() || !missed.empty()) {
        ADD_FAILURE() << module << ": only the sleeper reads" << old << "\nonly the newcomer reads"
                      << missed;
      }
      goHome(*play);
      play->playOther("parts/resume");  // a panel beside the city would stay for the next sleeper
    } catch (const std::exception& error) {
      ADD_FAILURE() << module << ": " << error.what();
      play.reset();
    }
  }
}

INSTANTIATE_TEST_SUITE_P(, Sleepers, sharesOf({"city", "veteran"}), nameOfShare);

struct BusyServer : testing::TestWithParam<Share> {};

// Whichever of its opening requests is refused: a moment later a module says what it says
// otherwise. One that has not opened at all is opened again.
TEST_P(BusyServer, LeavesNoPageEmpty) {
  if (!kThorough) GTEST_SKIP() << "only with PLORX_LONG=1";
  const auto& [road, share] = GetParam();
  std::unique_ptr<Play> play = arrive(road);
  for (const std::string& module : screensOf(share)) {
    if (module.starts_with("MODULE_LOGIN")) continue;  // there a tap asks again
    fmt::print(stderr, "{}\n", module);
    try {
      if (!play) play = arrive(road);
      const auto read = [&] {
        settle(*play);
        return withoutTimes(withoutGrowth(looksOf(play->driver().director())));
      };
      const auto asked = [&] { return static_cast<int>(play->outside().sent().size()); };
      const Looks city = read();
      for (int refused = -1, requests = 0; refused < requests; ++refused) {
        const int before = asked();
        play->playSteps("open " + module, "visit");
        const Looks usual = read();
        requests = asked() - before;
        goHome(*play);
        if (refused < 0) continue;  // the first visit may change something

        play->outside().refuseAfter(refused, kBusy);
        play->playSteps("open " + module, "visit");
        settle(*play);
        play->outside().refuseAfter(0, 0);
        while (play->driver().tryTap("errorcode/btn_ok")) settle(*play);
        play->playSteps("wait 35", "visit");
        Looks now = read();
        if (now == city) {
          play->playSteps("open " + module, "visit");
          now = read();
        }
        const std::string missed = lost(usual, now), more = lost(now, usual);
        if (!missed.empty()) {
          ADD_FAILURE() << module << ", request " << refused + 1 << " refused: missing" << missed
                        << "\nin its place" << more;
        }
        goHome(*play);
      }
    } catch (const std::exception& error) {
      ADD_FAILURE() << module << ": " << error.what();
      play.reset();
    }
  }
}

INSTANTIATE_TEST_SUITE_P(, BusyServer, sharesOf({"city", "veteran"}), nameOfShare);

}  // namespace
}  // namespace plorx::drive
