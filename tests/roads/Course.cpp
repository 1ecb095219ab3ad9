#include "Course.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <sstream>

#include "battle/driver/FightLogicManager.h"
#include "drive/Driver.h"
#include "drive/Items.h"
#include "drive/Outside.h"
#include "drive/Sight.h"
#include "drive/WayHome.h"
#include "engine/base/Guard.h"
#include "engine/scene/Director.h"
#include "engine/scene/Node.h"
#include "engine/scene/Touch.h"
#include "net/QKMessage.h"
#include "runtime/Texts.h"

namespace plorx::drive {
namespace {

constexpr double kTick = 1.05;    // in which a countdown moves
constexpr double kClick = 0.05;   // in which a tap has been handled
constexpr double kEffect = 0.25;  // in which a message has had its
constexpr double kSilence = 8;    // in which a lost answer has been asked for again

// What must hold was not there, or could not be done.
struct RoadEnds : ScriptError {
  using ScriptError::ScriptError;
};

std::vector<std::string> linesOf(std::string steps,
                                 const std::map<std::string, std::string>& words) {
  for (const auto& [word, meaning] : words) {
    for (size_t at = 0; (at = steps.find(word, at)) != steps.npos; at += meaning.size()) {
      steps.replace(at, word.size(), meaning);
    }
  }
  std::vector<std::string> lines;
  std::istringstream text(steps);
  for (std::string line; std::getline(text, line);) lines.push_back(line);
  return lines;
}

bool isOneOf(const std::string& step, std::initializer_list<const char*> names) {
  return std::ranges::any_of(names, [&](const char* name) { return step.starts_with(name); });
}

// What comes without the player's doing.
bool isMessage(const std::string& step) { return isOneOf(step, {"push ", "told ", "gm "}); }

// What a player can use, and what he has typed. Without the city's tip, which news may end.
Looks controlsIn(Looks looks) {
  std::erase_if(looks, [](const std::string& look) {
    return look.find("'image_fight_frame_") != look.npos ||
           (look.find("): ") != look.npos && look.find("(TextInput): ") == look.npos);
  });
  return looks;
}

Looks common(const Looks& a, const Looks& b) {
  Looks both;
  std::ranges::set_intersection(a, b, std::inserter(both, both.end()));
  return both;
}

// What does not move by itself, and is there without a disturbance as well.
Looks steadyLooks(Play& play, const Looks& usual) {
  const Looks first = common(looksOf(play.driver().director()), usual);
  play.driver().wait(kTick);
  return withoutGrowth(common(looksOf(play.driver().director()), first));
}

using Amounts = std::map<int, int>;

// Before a login nobody has anything, and no message comes.
bool isLoggedIn() { return QKMessage::sharedMessage().serverType() == QKMessage::server_game; }

Amounts paidSince(const Amounts& before, const Amounts& now) {
  Amounts paid;
  if (now.empty()) return paid;
  for (const auto& [item, amount] : before) {
    if (now.at(item) < amount) paid[item] = amount - now.at(item);
  }
  return paid;
}

// Stamina and energy come back by themselves, which hides one of the usual price now and then.
bool comesBack(int item) {
  constexpr int kStamina = 20, kAlsoStamina = 9, kEnergy = 13;
  return item == kStamina || item == kAlsoStamina || item == kEnergy;
}

std::string overpaid(const Amounts& usual, const Amounts& paid) {
  std::string more;
  for (const auto& [item, amount] : paid) {
    const auto once = usual.find(item);
    const int price = once == usual.end() ? 0 : once->second + comesBack(item);
    if (amount > price) more += fmt::format("\n  {} of {} were paid, not {}", amount, item, price);
  }
  return more;
}

// What everybody must be able to do, wherever a road has left him; empty where he can.
std::vector<std::string> faultsAtTheEnd(Play& play, bool needsLogin) {
  play.outside().delay(Outside::kAny, 0, 0);
  play.outside().refuseAfter(0, 0);
  play.outside().breakAfter({});
  if (needsLogin) play.driver().wait(kSilence);
  std::vector<std::string> faults;
  for (void (*demand)(Play&) :
       {goHome, +[](Play& play) { play.checkNothingWaits(); }, checkAmounts}) {
    std::string& fault = faults.emplace_back();
    try {
      if (demand == checkAmounts && needsLogin) startAgain(play);
      demand(play);
    } catch (const ScriptError& error) {
      fault = error.what();
    }
  }
  return faults;
}

// What the road expects after an answer takes its time from then on.
void awaitAnswer(Play& play, const std::string& step) {
  if (!isOneOf(step, {"wait ", "key ", "until ", "gone ", "item ", "same "})) return;
  play.driver().wait(kClick);
  if (play.driver().waitsForServer()) play.driver().calm();
  for (int waits = 0; waits < 100 && play.outside().holdsAnswers(); ++waits) {
    play.driver().wait(kClick);
  }
}

}  // namespace

// One play of the road: without a disturbance it learns how the road is.
class Course::Walk {
 public:
  explicit Walk(Course& course, const Disturbance* disturbance = nullptr, size_t from = 0,
                unsigned seed = 0)
      : m_course(course),
        m_disturbance(disturbance),
        m_from(from),
        m_seed(seed),
        m_next(course.taps()),
        m_harmless(disturbance && disturbance->effect == Disturbance::None),
        m_goesOn(disturbance && disturbance->effect <= Disturbance::Values),
        m_mustGoOn(m_goesOn),
        m_road(course.m_road) {
    course.m_prepare();
  }

  const Detour& road() const { return m_road; }
  size_t next() const { return m_next; }
  const std::string& lastTap() const { return m_lastTap; }
  // The step that did not read as it must, if that has ended the walk.
  std::optional<size_t> misread() const { return m_misread; }

  // With a disturbance: throws what is wrong.
  void go() {
    if (walk() < m_from) {
      throw ScriptError("this tap is not reached any more: " + m_road.complaint());
    }
    const bool needsLogin = m_pretence || m_disturbance->effect == Disturbance::Loss;
    const std::vector<std::string> faults = faultsAtTheEnd(play(), needsLogin);
    for (size_t i = 0; i < faults.size(); ++i) {
      if (!faults[i].empty() && m_course.m_faults[i].empty()) throw ScriptError(faults[i]);
    }
  }

  // Returns the number of the tap before which it ends.
  size_t walk() {
    for (size_t tap = 0;; ++tap) {
      const bool hurries = m_course.m_hurried.contains(tap);
      bool goes = true;
      while (goes && m_road.tapsNext().empty()) goes = goOn(hurries);
      if ((!hurries || !goes) && paysTooMuch(tap)) return tap;
      if (m_disturbed && m_mustGoOn && !goes && (tap < m_course.taps() || m_misread)) {
        doubt<RoadEnds>(tap - 1, endOfRoad());
      }
      if (!goes || (m_disturbance && tap == m_course.taps())) return tap;

      // At one pace up to the first disturbance, or the road might not lead there again.
      if (!hurries && (!m_disturbance || tap < m_from)) play().driver().wait(2 * kTick);
      if (!m_disturbance) m_course.m_taps.push_back({m_road.tapsNext(), looks(), {}});
      const bool now = m_disturbance && tap >= m_from && fits(tap);
      m_disturbed = now || (hurries && m_disturbed);
      if (now) {
        if (!weave(tap)) return tap;
      } else if (!m_road.goOn(play())) {
        if (!m_disturbance) m_course.m_taps.pop_back();  // it cannot be done at this pace
        return tap;
      }
      m_refusal = false;
    }
  }

 private:
  Play& play() { return *m_road.play; }
  Looks looks() const { return looksOf(m_road.play->driver().director()); }

  // Plays a step between two taps.
  bool goOn(bool hurries) {
    const std::string step = m_road.next();
    if (m_disturbed) awaitAnswer(play(), step);
    const bool leaves = isOneOf(step, {"restart", "road "});
    const bool looksFirst =
        isMessage(step) ||
        isOneOf(step, {"open ", "drag ", "hold ", "twice ", "battle ", "clock "}) ||
        // What a tap has asked is not refused, unless it is behind a late answer.
        (isOneOf(step, {"refuse "}) && !play().outside().holdsAnswers());
    if (leaves || (looksFirst && !hurries)) settle(play());
    m_begun &= !leaves;
    // What the tutorial leads to is no single trade, and the refusal of the next one may meet what
    // is asked again.
    const bool asksAgain = m_disturbance && m_disturbance->effect == Disturbance::Loss;
    m_refusal |= isOneOf(step, {"refuse "});
    const bool pretends = isOneOf(step, {"push "}) && !isOneOf(step, {"push Chat "});
    const bool conceals =
        isOneOf(step, {"elsewhere ", "gm 1013 1", "gm 1015 3", "gm 1015 4", "gm 1030 "});
    m_pretence = pretends || conceals || (m_pretence && !leaves);
    // What he presses besides his taps may cost more after another choice.
    const bool choosesElse = m_disturbance && m_disturbance->name == "both";
    if (isOneOf(step, {"follow"}) || (choosesElse && isOneOf(step, {"hold ", "both ", "twice "}))) {
      m_unclear = 1;
    }
    if (asksAgain && isOneOf(step, {"refuse "})) m_unclear = 2;
    if (m_road.readsNext()) return reads();
    const bool goes = hurries ? m_road.goOn(play()) : doStep();
    if (leaves) m_course.m_prepare();
    return goes;
  }

  // What an order to the server or the time gives and takes is no trade.
  bool doStep() {
    if (!isOneOf(m_road.next(), {"gm ", "told ", "clock "})) return m_road.goOn(play());
    account();
    const bool goes = m_road.goOn(play());
    m_held = amounts();
    return goes;
  }

  Amounts amounts() { return isLoggedIn() ? serversAmounts(play()) : Amounts(); }

  void account() {
    const Amounts left = amounts();
    for (const auto& [item, amount] : paidSince(m_held, left)) m_trade.paid[item] += amount;
    for (const auto& [item, amount] : paidSince(left, m_held)) m_trade.gained += amount;
    m_held = left;
  }

  // False where the road must go on, and what it expects is not there.
  bool reads() {
    const size_t place = m_road.stepsLeft();
    if (m_course.m_unread.contains(place)) return m_road.goOn(play());
    const bool must = m_disturbed && m_mustGoOn && m_harmless;
    // What needs many answers takes longer when they are late.
    m_wrong = m_road.read(play(), must ? 3 : 1);
    if (m_wrong.empty()) return true;
    if (!m_disturbance) m_course.m_unread.insert(place);
    if (must) m_misread = place;
    return !must;
  }

  // Since the player has looked last, which he does again now.
  bool paysTooMuch(size_t tap) {
    settle(play());
    account();
    const Trade trade = std::exchange(m_trade, {});
    const size_t since = std::exchange(m_seen, tap);
    const bool clear = std::exchange(m_unclear, std::max(0, m_unclear - 1)) == 0;
    if (tap == 0) return false;
    Tap& before = m_course.m_taps[since];
    if (!m_disturbance) before.trade = trade;
    if (!m_disturbed || !clear || hasOwnPace(since) || m_course.countsEachPress(before.place))
      return false;
    // What another control costs is its own affair, but it does not count where the first one pays,
    // unless that only joins a queue.
    const bool joins = isOneOf(before.place, {"batch_", "order#"});
    if (m_disturbance->name == "both" && (before.trade.paid.empty() || joins)) return false;
    // Hours later one tap may buy more.
    const bool later = m_disturbance->steps.starts_with("clock ");
    if (later && trade.gained > before.trade.gained) return false;
    return doubt(since, overpaid(m_course.highestPrice(before.place), trade.paid));
  }

  // There the road may end, and pay otherwise.
  bool hasOwnPace(size_t tap) const {
    return m_course.m_hurried.contains(tap) || m_course.m_hurried.contains(tap + 1);
  }

  bool fits(size_t tap) const {
    if (m_disturbance->onlyWherePaid && m_course.m_taps[tap].trade.paid.empty()) return false;
    // A refusal that the road has ordered is for what the tap asks, and no time may go by.
    return !isMessage(m_disturbance->variants.front()) ||
           (isLoggedIn() && !m_refusal && !m_course.m_hurried.contains(tap));
  }

  // Plays the next tap with what comes in between. False when the walk ends there.
  bool weave(size_t tap) {
    const std::string place = m_road.tapsNext();
    m_lastTap = fmt::format("tap {}, {}", tap, place);
    if (!std::exchange(m_begun, true)) play().playSteps(m_disturbance->first, "first");
    m_next = tap + 1;
    const std::vector<std::string>& variants = m_disturbance->variants;
    std::string variant = variants[(tap + m_seed) % variants.size()];
    if (m_pretence && isOneOf(variant, {"told ", "gm 1015 "})) variant = variants.front();
    if (variant == Disturbance::kOther) {
      variant = otherThan(place, tap + m_seed);
      m_lastTap += " and " + variant;
    }
    const std::vector<std::string> steps =
        linesOf(m_disturbance->steps, {{"PLACE", place}, {"VARIANT", variant}});
    const size_t left = m_road.stepsLeft() - 1;
    m_road.replaceNext(steps);
    const bool mustGoOn = std::exchange(m_mustGoOn, m_goesOn && !hasOwnPace(tap));
    if (m_disturbance->refusal != 0) {
      const int turn = static_cast<int>(tap + m_seed);  // each seed brings another code, too
      play().outside().refuseAfter(0, m_disturbance->refusal, turn % 2 == 0 ? 1 : 1000, turn / 2);
    }
    for (const std::string& step : steps) {
      const bool tells = m_goesOn && isMessage(steps.front()) && isMessage(step);
      const bool presses = step.starts_with("hold ");
      const Looks before =
          tells || presses ? steadyLooks(play(), m_course.m_taps[tap].looks) : Looks();
      const Looks controls = controlsIn(looks());
      // Where no finger can do anything, the key may not either.
      if (step.starts_with("key ")) m_mustGoOn = !withinReach(play().driver().director().roots());
      // What tells nothing new needs no account, which would keep the finger down for longer.
      if (!(m_harmless ? m_road.goOn(play()) : doStep())) {
        if (tap > m_from) m_next = tap;  // where nothing has come before it, it may be done
        if (mustGoOn) doubt<RoadEnds>(std::max(tap, m_from + 1) - 1, endOfRoad());
        return false;
      }
      // What counts as soon as it is pressed, and again and again, is only tapped.
      if (presses && !(lost(before, looks()) + lost(controlsIn(looks()), controls)).empty()) {
        play().driver().release();
        while (m_road.stepsLeft() > left) m_road.replaceNext({});
        break;
      }
      if (!tells) continue;
      play().driver().wait(kEffect);
      // The numbers of a battle go on by themselves.
      const bool reads = m_harmless && !FightLogicManager::living();
      const std::string gone = lost(reads ? before : controlsIn(before), looks());
      if (!gone.empty() && doubt(tap, step + " takes away" + gone)) return false;
    }
    if (m_disturbance->refusal != 0) tapAgain(place);
    return true;
  }

  // With each turn another control within reach; itself where there is no other.
  std::string otherThan(const std::string& place, size_t turn) {
    const Director& director = play().driver().director();
    const std::vector<Sighting> tapped = findShown(director, place);
    std::vector<std::string> others;
    for (const Sighting& control : drive::withinReach(director)) {
      if (!tapped.empty() && tapped.front().node == control.node) continue;
      if (const std::string other = placeOf(director, *control.node); !other.empty())
        others.push_back(other);
    }
    return others.empty() ? place : others[turn % others.size()];
  }

  // Closes the message of the refusal, if there was one, and does the same once more where he can.
  // What the road has had refused as well has no price to compare it with.
  void tapAgain(const std::string& place) {
    play().driver().calm();
    const bool refused = play().outside().refused() > 0;
    play().outside().refuseAfter(0, 0);
    if (!refused) return;
    play().driver().wait(Driver::kPace);
    const std::string read = "errorcode/btn_ok";
    if (findShown(play().driver().director(), read).empty()) return;
    play().driver().tap(read);  // nothing may cover it
    play().driver().wait(Driver::kPace);
    if (!m_refusal) play().driver().tryTap(place);
  }

  // Empty where auto-battle has given up on a slow net, and says so.
  std::string endOfRoad() const {
    const std::string slow = txt("txt_guaji_network");
    const Looks shown = looks();
    if (std::ranges::any_of(shown, [&](auto& look) { return look.ends_with(slow); })) return "";
    return "the road ends: " + (m_misread ? m_wrong : m_road.complaint());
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

  Course& m_course;
  const Disturbance* m_disturbance;
  size_t m_from;
  unsigned m_seed;
  size_t m_next;
  bool m_harmless;           // all its disturbances
  bool m_goesOn;             // after all of them
  bool m_mustGoOn;           // the last one was harmless
  bool m_disturbed = false;  // since the player has looked last
  bool m_begun = false;      // this client has got what goes before the first disturbance
  bool m_refusal = false;    // ordered since the last tap
  bool m_pretence = false;   // the road has told him what is not so, or keeps from him what is
  int m_unclear = 0;         // so many trades are not compared
  size_t m_seen = 0;         // the tap before which he has looked last
  Amounts m_held;            // what he has
  Trade m_trade;             // since then
  std::optional<size_t> m_misread;
  std::string m_wrong, m_lastTap;
  Detour m_road;
};

Course::Course(std::deque<std::string> road, std::function<void()> prepare)
    : m_road(std::move(road)), m_prepare(std::move(prepare)) {
  // No play of a monkey is like another.
  std::erase_if(m_road, [](const std::string& step) { return isOneOf(step, {"monkey "}); });
  for (bool complete = false; !complete;) {
    m_taps.clear();
    Walk walk(*this);
    walk.walk();
    complete = walk.road().complaint().empty() || !hurry();
    m_end = walk.road().lastStep();
    if (complete) m_faults = faultsAtTheEnd(*walk.road().play, false);
  }
}

// Where a road cannot be done by a player who looks around before each tap, he does not before the
// last ones. False when that does not help either.
bool Course::hurry() {
  constexpr size_t kMostInARow = 4;
  const size_t end = taps();
  if (end > m_furthest) m_row = 0;
  m_furthest = std::max(m_furthest, end);
  if (m_row == kMostInARow || m_row > end) return false;
  m_hurried.insert(end - m_row++);
  return true;
}

// Where the road itself taps a control several times in a row.
bool Course::countsEachPress(const std::string& place) const {
  const bool raisesSkill = place.find("button_raise") != place.npos;
  return raisesSkill || !std::ranges::search_n(m_road, 2, "tap " + place).empty();
}

// A series of purchases costs as much as there is time for.
Course::Amounts Course::highestPrice(const std::string& place) const {
  Amounts highest;
  for (const Tap& tap : m_taps) {
    if (tap.place != place) continue;
    for (const auto& [item, amount] : tap.trade.paid) {
      highest[item] = std::max(highest[item], amount);
    }
  }
  return highest;
}

Course::Outcome Course::disturb(const Disturbance& disturbance, size_t from, unsigned seed) {
  Outcome outcome = attempt(disturbance, from, seed);
  if (!outcome.roadEnds) return outcome;
  Disturbance idle{.effect = Disturbance::None};
  if (!disturbance.idle.empty()) {
    idle.first = disturbance.first;
    idle.steps = disturbance.idle;
  }
  const Outcome without = attempt(idle, from, seed);
  if (!without.roadEnds || without.next > outcome.next) return outcome;
  outcome.fault.clear();
  if (outcome.misread) {
    m_unread.insert(*outcome.misread);
    outcome.next = from;
  }
  return outcome;
}

Course::Outcome Course::attempt(const Disturbance& disturbance, size_t from, unsigned seed) {
  Walk walk(*this, &disturbance, from, seed);
  std::string fault;
  bool roadEnds = false;
  try {
    walk.go();
  } catch (const std::exception& error) {
    fault = error.what();
    roadEnds = dynamic_cast<const RoadEnds*>(&error);
  }
  return {fault, walk.lastTap(), walk.next(), roadEnds, walk.misread()};
}

std::string placeOf(const Director& director, const Node& node) {
  if (node.name().empty()) return "";
  for (int number = 1;; ++number) {
    const std::string place = fmt::format("{}#{}", node.name(), number);
    const std::vector<Sighting> found = findShown(director, place);
    if (found.empty() || found.front().node.get() == &node) return found.empty() ? "" : place;
  }
}

void settle(Play& play) {
  constexpr int kMostTicks = 20;
  for (int ticks = 0; ticks < kMostTicks; ++ticks) {
    const size_t asked = play.outside().sent().size();
    play.driver().calm();
    play.driver().wait(kTick);
    if (play.outside().sent().size() == asked && !play.outside().holdsAnswers()) return;
  }
}

std::string lost(const Looks& before, const Looks& now) {
  std::vector<std::string> gone;
  std::ranges::set_difference(before, now, std::back_inserter(gone));
  return gone.empty() ? "" : fmt::format("\n  {}", fmt::join(gone, "\n  "));
}

}  // namespace plorx::drive
