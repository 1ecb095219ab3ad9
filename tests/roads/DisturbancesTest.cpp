#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <regex>
#include <span>
#include <sstream>

#include "AllModules.h"
#include "drive/Driver.h"
#include "drive/Items.h"
#include "drive/Outside.h"
#include "drive/WayHome.h"
#include "engine/base/Guard.h"
#include "engine/controls/Button.h"
#include "engine/scene/Director.h"
#include "engine/scene/Node.h"
#include "engine/scene/Touch.h"
#include "msggm.pb.h"
#include "net/MsgType.h"
#include "net/Poll.h"
#include "net/QKMessage.h"
#include "player/GameRole.h"
#include "runtime/Texts.h"
#include "ui/ModulesManager.h"
#include "widgets/Screen.h"

namespace plorx::drive {
namespace {

// What comes in between: steps before the first tap that it concerns, and those that take the place
// of each tap from there on. PLACE is what the road taps; PAUSE and MESSAGE change with the seed.
struct Disturbance {
  // None: the road can be played on as if nothing had been. Loss: what an answer has told that
  // nobody has waited for, only a login tells again.
  enum Effect { None, Any, Loss };
  std::string name, first, steps;
  Effect effect = Any;
  bool onlyWherePaid = false;
  // In its place, what takes the same time. A road that ends then as well depends on its own pace.
  std::string idle = {};

  bool tells() const { return steps.starts_with("push "); }
};

// The chat shows nothing else by then, so that one more line changes no word of it.
const std::string kLine = "text_info { content: \"九九\" author_name: \"乙\" } ";
const std::string kFullChat = "push Chat opt: 1 text_list { " + kLine + kLine + kLine + kLine +
                              kLine + kLine + kLine + kLine + "}";
// None of them tells anything new.
const std::string kMessages[] = {"Chat opt: 1 text_list { " + kLine + "}",
                                 "Notify mask: 1 role_change {}",
                                 "Napsack opt: 2",
                                 "Equip opt: 2",
                                 "Trump opt: 2",
                                 "Card opt: 2"};
constexpr const char* kPauses[] = {"0.1", "0.2", "0.3"};

const Disturbance kDisturbances[] = {
    {"message", kFullChat, "push MESSAGE\ntap PLACE", Disturbance::None},
    {"late", "late any 0.9 10000", "tap PLACE", Disturbance::None},
    // The client asks again, and auto-battle gives up.
    {"slow", "", "late any 6 1\ntap PLACE", Disturbance::Loss},
    {"second", "late any 0.5 10000", "twice PLACE PAUSE"},
    // After the guard against double taps, and before the answer.
    {"again", "late any 0.9 10000", "tap PLACE\nwait 0.5\nagain", Disturbance::None, false,
     "tap PLACE\nwait 0.5"},
    {"back", "", "tap PLACE\nwait PAUSE\nkey back"},
    {"waiting", "late any 0.5 10000", "tap PLACE\nwait PAUSE\nkey back"},
    {"midnight", "", "clock 00:00\ntap PLACE", Disturbance::Any, true},
};

constexpr int kBusy = 9;          // the server's code
constexpr double kTick = 1.05;    // in which a countdown moves
constexpr double kClick = 0.05;   // in which a tap has been handled
constexpr double kEffect = 0.25;  // in which a message has had its

std::vector<std::string> linesOf(std::string steps,
                                 const std::map<std::string, std::string>& words) {
  for (const auto& [word, meaning] : words) {
    if (const size_t at = steps.find(word); at != steps.npos) {
      steps.replace(at, word.size(), meaning);
    }
  }
  std::vector<std::string> lines;
  std::istringstream text(steps);
  for (std::string line; std::getline(text, line);) lines.push_back(line);
  return lines;
}

Looks common(const Looks& a, const Looks& b) {
  Looks both;
  std::ranges::set_intersection(a, b, std::inserter(both, both.end()));
  return both;
}

// A countdown or an hour, in which two clients may differ by what they have done before.
Looks withoutTimes(const Looks& looks) {
  static const std::regex kTimes("\\d+:\\d+(:\\d+)?");
  Looks rest;
  for (const std::string& look : looks) rest.insert(std::regex_replace(look, kTimes, "0:00"));
  return rest;
}

std::string lost(const Looks& before, const Looks& now) {
  std::vector<std::string> gone;
  std::ranges::set_difference(before, now, std::back_inserter(gone));
  return gone.empty() ? "" : fmt::format("\n  {}", fmt::join(gone, "\n  "));
}

using Amounts = std::map<int, int>;

Amounts paidSince(const Amounts& before, const Amounts& now) {
  Amounts paid;
  if (now.empty()) return paid;
  for (const auto& [item, amount] : before) {
    if (now.at(item) < amount) paid[item] = amount - now.at(item);
  }
  return paid;
}

// Before a login nobody has anything, and no message comes.
bool isLoggedIn() { return QKMessage::sharedMessage().serverType() == QKMessage::server_game; }

// What everybody must be able to do, wherever a road has left him; empty where he can.
std::vector<std::string> faultsAtTheEnd(Play& play, bool loggedOut = false) {
  play.outside().delay(Outside::kAny, 0, 0);
  std::vector<std::string> faults;
  for (void (*demand)(Play&) :
       {goHome, +[](Play& play) { play.checkNothingWaits(); }, checkAmounts}) {
    std::string& fault = faults.emplace_back();
    try {
      if (demand == checkAmounts && loggedOut) {
        play.restart("");
        goHome(play);
      }
      demand(play);
    } catch (const ScriptError& error) {
      fault = error.what();
    }
  }
  return faults;
}

std::string overpaid(const Amounts& usual, const Amounts& paid) {
  std::string more;
  for (const auto& [item, amount] : paid) {
    const auto once = usual.find(item);
    const int price = once == usual.end() ? 0 : once->second;
    if (amount > price) more += fmt::format("\n  {} of {} were paid, not {}", amount, item, price);
  }
  return more;
}

// What does not move by itself, and is there without a disturbance as well.
Looks steadyLooks(Play& play, const Looks& usual) {
  const Looks first = common(looksOf(play.driver().director()), usual);
  play.driver().wait(kTick);
  return common(looksOf(play.driver().director()), first);
}

// Until nothing has been asked for a while and all is answered. A battle asks nothing, and may go
// on.
void settle(Play& play) {
  constexpr int kMostTicks = 20;
  for (int ticks = 0; ticks < kMostTicks; ++ticks) {
    const size_t asked = play.outside().sent().size();
    play.driver().calm();
    play.driver().wait(kTick);
    if (play.outside().sent().size() == asked && !play.outside().holdsAnswers()) return;
  }
}

bool isOneOf(const std::string& step, std::initializer_list<const char*> names) {
  return std::ranges::any_of(names, [&](const char* name) { return step.starts_with(name); });
}

// A road, first as it is, and then with something in between.
class Course {
 public:
  // `prepare` is called for each new client.
  explicit Course(
      std::deque<std::string> road, std::function<void()> prepare = [] {})
      : m_road(std::move(road)), m_prepare(std::move(prepare)) {
    for (bool complete = false; !complete;) {
      m_taps.clear();
      Detour detour(m_road);
      m_prepare();
      walk(detour, nullptr);
      complete = detour.complaint().empty() || !hurry();
      m_end = detour.lastStep();
      if (complete) m_faults = faultsAtTheEnd(*detour.play);
    }
  }

  size_t taps() const { return m_taps.size(); }
  const std::string& end() const { return m_end; }

  // Disturbs each tap from that one on, until the road cannot be played any more, and throws what
  // is wrong then.
  void disturb(const Disturbance& disturbance, size_t from, unsigned seed) {
    try {
      attempt(disturbance, from, seed);
    } catch (const RoadEnds&) {
      const Disturbance nothing{"", "", "tap PLACE", Disturbance::None};
      const Disturbance idle{"", disturbance.first, disturbance.idle, Disturbance::None};
      Course other = *this;
      if (!other.endsWith(disturbance.idle.empty() ? nothing : idle, from, seed)) throw;
      if (other.next() > next()) throw;
      if (m_misread == 0) return;
      m_unread.insert(m_misread);
      m_next = from;
    }
  }
  // With which the next round begins.
  size_t next() const { return m_next; }
  const std::string& lastTap() const { return m_lastTap; }

 private:
  struct RoadEnds : ScriptError {
    using ScriptError::ScriptError;
  };

  bool endsWith(const Disturbance& disturbance, size_t from, unsigned seed) {
    try {
      attempt(disturbance, from, seed);
      return false;
    } catch (const RoadEnds&) {
      return true;
    }
  }

  void attempt(const Disturbance& disturbance, size_t from, unsigned seed) {
    m_from = from;
    m_next = taps();
    m_seed = seed;
    m_begun = false;
    m_misread = 0;
    m_lastTap.clear();
    Detour detour(m_road);
    m_prepare();
    if (walk(detour, &disturbance) < from) {
      throw ScriptError("this tap is not reached any more: " + detour.complaint());
    }
    const std::vector<std::string> faults =
        faultsAtTheEnd(*detour.play, disturbance.effect == Disturbance::Loss);
    for (size_t i = 0; i < faults.size(); ++i) {
      if (!faults[i].empty() && m_faults[i].empty()) throw ScriptError(faults[i]);
    }
  }

  // What is shown when it comes, and what has been paid when the player looks next. With a
  // disturbance it may be no more, and a message may take nothing away.
  struct Tap {
    std::string place;
    Looks looks;
    Amounts paid;
  };

  // Returns the number of the tap before which it ends.
  size_t walk(Detour& road, const Disturbance* disturbance) {
    Play& play = *road.play;
    Amounts held;
    size_t seen = 0;  // the tap before which he has looked last
    bool goes = true, disturbed = false;
    m_mustGoOn = m_harmless = disturbance && disturbance->effect == Disturbance::None;
    for (size_t tap = 0;; ++tap) {
      while (goes && road.tapsNext().empty()) goes = goOn(road, disturbance, disturbed);
      const bool hurries = goes && m_hurried.contains(tap);
      if (!hurries) {
        settle(play);
        const Amounts left = isLoggedIn() ? serversAmounts(play) : Amounts();
        const Amounts paid = paidSince(std::exchange(held, left), left);
        if (!disturbance && tap > 0) m_taps[seen].paid = paid;
        if (disturbed && !countsEachPress(m_taps[seen].place) &&
            doubt(seen, overpaid(m_taps[seen].paid, paid))) {
          return tap;
        }
        seen = tap;
      }
      if (disturbed && m_mustGoOn && !goes && (tap < taps() || m_misread > 0)) {
        doubt<RoadEnds>(tap - 1, endOf(road));
      }
      if (!goes || (disturbance && tap == taps())) return tap;

      // At one pace up to the first disturbance, or the road might not lead there again.
      if (!hurries && (!disturbance || tap < m_from)) play.driver().wait(2 * kTick);
      if (!disturbance) m_taps.push_back({road.tapsNext(), looksOf(play.driver().director()), {}});
      const bool now = disturbance && tap >= m_from && fits(*disturbance, tap);
      disturbed = now || (hurries && disturbed);
      if (now) {
        if (!weave(road, *disturbance, tap)) return tap;
      } else if (!road.goOn(play)) {
        if (!disturbance) m_taps.pop_back();  // it cannot be done at this pace
        return tap;
      }
    }
  }

  // Where the road itself taps a control several times in a row.
  bool countsEachPress(const std::string& place) const {
    return !std::ranges::search_n(m_road, 2, "tap " + place).empty();
  }

  // Plays a step between two taps.
  bool goOn(Detour& road, const Disturbance* disturbance, bool disturbed) {
    Play& play = *road.play;
    const std::string step = road.next();
    if (disturbed) awaitAnswer(play, step);
    const bool leaves = isOneOf(step, {"restart", "road "});
    // Before them a player looks at what is there.
    if (leaves || isOneOf(step, {"open ", "drag ", "hold ", "twice ", "battle "})) settle(play);
    // What a tap has asked is not refused, unless the road refuses it behind a late answer.
    if (isOneOf(step, {"refuse "}) && !play.outside().holdsAnswers()) settle(play);
    // A new client is not disturbed yet.
    m_begun &= !leaves;
    const size_t place = road.stepsLeft();
    if (!road.readsNext() || m_unread.contains(place)) return road.goOn(play);
    // What needs many answers takes longer when they are late.
    const bool must = disturbed && m_mustGoOn;
    const std::string wrong = road.read(play, must ? 3 : 1);
    if (wrong.empty()) return true;
    if (!disturbance) m_unread.insert(place);
    if (!must) return true;
    m_misread = place;
    m_wrong = wrong;
    return false;
  }

  // Where a road cannot be done by a player who looks around before each tap, he does not before
  // the last ones. False when that does not help either.
  bool hurry() {
    constexpr size_t kMostInARow = 4;
    const size_t end = taps();
    if (end > m_furthest) m_row = 0;
    m_furthest = std::max(m_furthest, end);
    if (m_row == kMostInARow || m_row > end) return false;
    m_hurried.insert(end - m_row++);
    return true;
  }

  bool fits(const Disturbance& disturbance, size_t tap) const {
    if (disturbance.onlyWherePaid) return !m_taps[tap].paid.empty();
    return !disturbance.tells() || (isLoggedIn() && !m_hurried.contains(tap));
  }

  // Plays the next tap with what comes in between. False when the walk ends there.
  bool weave(Detour& road, const Disturbance& disturbance, size_t tap) {
    Play& play = *road.play;
    const std::string place = road.tapsNext();
    m_lastTap = fmt::format("tap {}, {}", tap, place);
    if (!std::exchange(m_begun, true)) play.playSteps(disturbance.first, "first");
    m_next = tap + 1;
    const std::vector<std::string> steps =
        linesOf(disturbance.steps, {{"PLACE", place},
                                    {"PAUSE", kPauses[m_seed % std::size(kPauses)]},
                                    {"MESSAGE", kMessages[(tap + m_seed) % std::size(kMessages)]}});
    road.replaceNext(steps);
    // What depends on its own pace may end.
    const bool mustGoOn = std::exchange(m_mustGoOn, m_harmless && !m_hurried.contains(tap + 1)) &&
                          !m_hurried.contains(tap);
    for (const std::string& step : steps) {
      const bool tells = step.starts_with("push ");
      const Looks before = tells ? steadyLooks(play, m_taps[tap].looks) : Looks();
      // Where no finger can do anything, the key may not either.
      if (step.starts_with("key ")) m_mustGoOn = !withinReach(play.driver().director().roots());
      if (!road.goOn(play)) {
        if (mustGoOn) doubt<RoadEnds>(std::max(tap, m_from + 1) - 1, endOf(road));
        return false;
      }
      if (!tells) continue;
      play.driver().wait(kEffect);
      const std::string gone = lost(before, looksOf(play.driver().director()));
      if (!gone.empty() && doubt(tap, step + " takes away" + gone)) return false;
    }
    return true;
  }

  // What the road expects after an answer takes its time from then on.
  static void awaitAnswer(Play& play, const std::string& step) {
    if (!isOneOf(step, {"wait ", "key ", "until ", "gone ", "item ", "same "})) return;
    play.driver().wait(kClick);
    if (play.driver().waitsForServer()) play.driver().calm();
    for (int waits = 0; waits < 100 && play.outside().holdsAnswers(); ++waits) {
      play.driver().wait(kClick);
    }
  }

  // Empty where auto-battle has given up on a slow net, and says so.
  std::string endOf(const Detour& road) const {
    const Looks looks = looksOf(road.play->driver().director());
    const std::string slow = txt("txt_guaji_network");
    if (std::ranges::any_of(looks, [&](auto& look) { return look.ends_with(slow); })) return "";
    return "the road ends: " + (m_misread > 0 ? m_wrong : road.complaint());
  }

  // True when there is a fault. After earlier disturbances all may rightly be otherwise, so then it
  // is tried again without them.
  template <class Finding = ScriptError>
  bool doubt(size_t tap, const std::string& fault) {
    if (fault.empty()) return false;
    const bool sure = tap <= m_from || m_harmless;
    m_next = sure ? std::max(tap, m_from) + 1 : tap;
    if (sure) throw Finding(fault);
    return true;
  }

  std::deque<std::string> m_road;
  std::function<void()> m_prepare;
  std::string m_end, m_lastTap;
  std::vector<Tap> m_taps;
  std::vector<std::string> m_faults;
  std::set<size_t> m_hurried;        // the taps before which the road leaves no time to look
  size_t m_furthest = 0, m_row = 0;  // as far as it has led, and what has been tried there
  // By the number of steps that are left: what does not read so when nothing disturbs the player,
  // and what has ended the last walk.
  std::set<size_t> m_unread;
  size_t m_misread = 0;
  std::string m_wrong;
  size_t m_from = 0, m_next = 0;
  unsigned m_seed = 0;
  bool m_begun = false;     // the client has got what goes before the first disturbance
  bool m_harmless = false;  // all disturbances of this walk
  bool m_mustGoOn = false;  // the last one was
};

struct Disturbances : testing::TestWithParam<int> {};

// In the environment, DISTURBANCE=back chooses one, ROAD=mail a road, FROM=7 the tap with which it
// begins, and SEED=N other pauses and messages.
TEST_P(Disturbances, BreakNothingAndCostNothing) {
  if (!kThorough) GTEST_SKIP() << "only with PLORX_LONG=1";
  const char* only = std::getenv("DISTURBANCE");
  const auto seed = static_cast<unsigned>(numberOf("SEED", 0));
  for (const std::string& road : Detour::roadsOf(GetParam())) {
    fmt::print(stderr, "{}\n", road);
    Course course(Detour::stepsOf(road));
    fmt::print(stderr, "{}: {} taps, to `{}`\n", road, course.taps(), course.end());
    for (const Disturbance& disturbance : kDisturbances) {
      if (only && disturbance.name != only) continue;
      for (auto from = static_cast<size_t>(numberOf("FROM", 0)); from < course.taps();
           from = course.next()) {
        const std::string again = fmt::format("ROAD={} DISTURBANCE={} FROM={} SEED={}", road,
                                              disturbance.name, from, seed);
        fmt::print(stderr, "{}\n", again);
        try {
          course.disturb(disturbance, from, seed);
        } catch (const std::exception& error) {
          ADD_FAILURE() << again << ", at " << course.lastTap() << ": " << error.what();
        }
      }
    }
  }
}

INSTANTIATE_TEST_SUITE_P(, Disturbances, testing::Range(0, kShares));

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
      {"waiting",
       [](Specimen& screen) {
         Director::get().events().listen(kBackKeyEvent, screen,
                                         [&screen](const std::any&) { screen.close(); });
       },
       "the road ends"},
      {"midnight", [](Specimen& screen) { screen.onNewDay(screen.pay); }, "were paid"},
      {"back", [](Specimen&) {}, "nothing"},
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
    std::string found = "nothing";
    try {
      course.disturb(*std::ranges::find(kDisturbances, name, &Disturbance::name), 0, kEquipment);
    } catch (const ScriptError& error) {
      found = error.what();
    }
    EXPECT_NE(found.find(finding), std::string::npos) << name << ": " << found;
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

}  // namespace
}  // namespace plorx::drive
