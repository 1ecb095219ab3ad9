/*
 * Plays at random from a seed: taps, drags, typing, the back key and, if wanted, trouble with the
 * network and the clock. Each step first mends what needs it, such as a client that has ended,
 * then does one thing and lets a random number of frames pass. What it does is noted before it is
 * done, so the trail ends with the step that failed, whether an exception or a sanitizer stops the
 * run. All chance comes from one generator, so an added or removed draw changes the course of
 * every seed.
 */
#include "drive/Monkey.h"

#include <fmt/format.h>

#include <deque>

#include "battle/driver/FightLogicManager.h"
#include "drive/Driver.h"
#include "drive/Fights.h"
#include "drive/Outside.h"
#include "drive/Play.h"
#include "drive/Sight.h"
#include "engine/base/Guard.h"
#include "engine/scene/Director.h"
#include "engine/scene/Node.h"
#include "tables/Random.h"

// Only a build with sanitizers has it.
extern "C" [[gnu::weak]] void __sanitizer_set_death_callback(void (*)());

namespace plorx::drive {
namespace {

// Older steps drop out of the trail.
constexpr size_t kRemembered = 25;
constexpr const char* kTexts[] = {"云游子",
                                  "青衫客",
                                  "a",
                                  "traveller",
                                  "7",
                                  "99999999999",
                                  "-1",
                                  " ",
                                  "%s%n",
                                  "a,b>c=d",
                                  "\"'<&>\\",
                                  "🙂",
                                  "一二三四五六七八九十一二三四五六七八九十一二三四五六七八九十"};
// One that the connection shows, and those that it leaves to the screens.
constexpr int kCodes[] = {9, 9, 7, 16, 300, 303, 306, 1260};
constexpr int kRefusalLasts = 8;  // steps
// Once the client asks again by itself; after three times it asks the player.
constexpr int kLosses[] = {1, 1, 3};
// Shorter than the client waits: what an answer that it gives up has told, only a login tells
// again.
constexpr double kDelays[] = {0.2, 0.7, 2};
constexpr double kJumps[] = {5, 60, 600, 3 * 3600, 24 * 3600};
// Often too quick for a screen to have settled.
constexpr int kPauses[] = {0, 0, 1, 2, 4, 8, 8, 30};

// Left to himself, he gives nearly every battle up long before its end.
constexpr int kStepsOfBattle = 25;
// Of so many controls he takes the one that he knows least, and so gets deeper than by chance.
constexpr int kCompared = 3;

// A battle that already has a result no longer counts, though its object may still live.
bool isFighting() {
  const FightLogicManager* battle = FightLogicManager::living();
  return battle && battle->getGameState() == ZhanDouState && !battle->result;
}

// The same for all rows of a list, and another one on each screen.
std::string pathOf(const Node& node) {
  return (node.parent() ? pathOf(*node.parent()) : "") + typeid(node).name() + node.name();
}

// One monkey at a time, since the crash callback finds it through a static pointer.
class Monkey {
 public:
  Monkey(Play& play, int seed, const Antics& antics)
      : m_play(play), m_seed(seed), m_troubles(antics.troubles), m_patient(antics.patient) {
    m_random.seed(int64_t{seed});
    s_playing = this;
    // A weak function that nobody defines has a null address, so builds without sanitizers leave
    // here.
    if (!__sanitizer_set_death_callback) return;
    // The callback is a plain function pointer and can capture nothing, hence the detour through
    // `s_playing`.
    __sanitizer_set_death_callback([] {
      if (s_playing) fmt::print(stderr, "{}\n", s_playing->trail());
    });
  }
  // The callback stays set, so it must find null once the monkey is gone.
  ~Monkey() { s_playing = nullptr; }

  void step() {
    ++m_taken;
    if (driver().director().ended()) {
      note("restart");
      m_play.restart("");
    }
    // Where requests are rare, a refusal that waited for ever would meet nearly every one.
    if (m_taken == m_refusalEnds) m_play.outside().refuseAfter(0, 0);
    // Another battle object than last time means a new battle, which is counted once and may be
    // hastened anew.
    if (isFighting() && m_battle.get() != FightLogicManager::living()) {
      m_battle = FightLogicManager::living();
      m_hastened = false;
      ++m_battles.entered;
    }
    act();
    for (int frames = oneOf(kPauses); frames > 0; --frames) driver().frame();
  }

  Battles battles() const { return m_battles; }

  std::string trail() const {
    std::string text = fmt::format("seed {}, step {}; the last ones:", m_seed, m_taken);
    for (const std::string& step : m_steps) text += "\n  " + step;
    return text;
  }

 private:
  Driver& driver() { return m_play.driver(); }

  // A value that stands twice in the table is twice as likely: no pause at all comes in two of
  // eight cases.
  template <class Choices>
  auto oneOf(const Choices& choices) -> std::decay_t<decltype(choices[0])> {
    const int last = static_cast<int>(std::size(choices)) - 1;
    return choices[static_cast<size_t>(m_random.between(0, last))];
  }
  float between(float low, float high) {
    return low + static_cast<float>(m_random.draw()) * (high - low);
  }

  void note(std::string step) {
    m_steps.push_back(std::move(step));
    if (m_steps.size() > kRemembered) m_steps.pop_front();
  }

  void act() {
    if (m_patient && isFighting() && m_random.between(1, kStepsOfBattle) == 1) {
      const bool win = m_random.between(0, 3) > 0;
      note(win ? "fight win" : "fight lose");
      // The exchange returns the old flag, so a battle that is hastened several times is counted
      // once.
      m_battles.hastened += !std::exchange(m_hastened, true);
      return hastenBattle(driver(), win);
    }
    // Without troubles the draw ends at 94, which leaves typing, taps, drags and the back key. Of
    // those 95 values 78 tap, 11 drag and 6 go back, unless a text is wanted, when the first 70
    // type.
    const int chance = m_random.between(0, m_troubles ? 99 : 94);
    if (driver().director().wantsText() && chance < 70) return type();
    if (chance < 78) return tap();
    if (chance < 89) return drag();
    if (chance < 95) {
      note("key back");
      return driver().back();
    }
    if (chance < 97) {
      const int code = oneOf(kCodes);
      note(fmt::format("refuse the next request with {}", code));
      // A refusal set in step 20 is taken back in step 28 if no request has met it by then.
      m_refusalEnds = m_taken + kRefusalLasts;
      return m_play.outside().refuseAfter(0, code);
    }
    // One time in four requests get lost; the other three fall through to the late answer below.
    if (chance < 99 && m_random.between(0, 3) == 0) {
      const int times = oneOf(kLosses);
      note(fmt::format("lose the next {} requests", times));
      // Steps count from 1, so 0 matches none: the losses stay until met, and the end of an
      // earlier refusal does not cut them short.
      m_refusalEnds = 0;
      return m_play.outside().refuseAfter(0, Outside::kLost, times);
    }
    if (chance < 99) {
      const double seconds = oneOf(kDelays);
      note(fmt::format("late any {}", seconds));
      return m_play.outside().delay(Outside::kAny, seconds, 1);
    }
    const double seconds = oneOf(kJumps);
    note(fmt::format("clock +{}s", seconds));
    m_play.skipTime(seconds);
  }

  // Needs at least one control. Draws one to three times, perhaps the same one again, and on a tie
  // keeps the earlier. With counts of 4, 1 and 1 the second is taken and its count becomes 2.
  Sighting leastKnown(const std::vector<Sighting>& controls) {
    Sighting best;
    int* fewest = nullptr;
    for (int left = m_random.between(1, kCompared); left > 0; --left) {
      const Sighting control = oneOf(controls);
      int& presses = m_play.presses[pathOf(*control.node)];
      if (fewest && *fewest <= presses) continue;
      fewest = &presses;
      best = control;
    }
    ++*fewest;
    return best;
  }

  // Mostly on something that listens, now and then anywhere.
  void press(std::string_view step) {
    // The whole window serves when nothing is within reach, and otherwise in one of ten cases.
    Rect area = kWindow;
    std::string what;
    if (const std::vector<Sighting> controls = withinReach(driver().director());
        !controls.empty() && m_random.between(0, 9) > 0) {
      const Sighting control = m_patient ? leastKnown(controls) : oneOf(controls);
      area = control.inSight;
      what = describe(*control.node);
    }
    const Vec2 at{between(area.x, area.maxX()), between(area.y, area.maxY())};
    note(fmt::format("{} {:.0f} {:.0f} {}", step, at.x, at.y, what));
    // Only puts the finger down; the caller goes on from there.
    driver().holdAt(at);
  }

  void tap() {
    press("tap");
    // One tap in twenty is held for 0.6 seconds, long enough to differ from a quick one.
    if (m_random.between(0, 19) == 0) driver().wait(0.6);
    driver().release();
  }

  void drag() {
    press("drag");
    driver().drag({between(-400, 400), between(-300, 300)});
  }

  void type() {
    // Of ten draws six type a text, two press return, one erases and one selects all. The note
    // below repeats these bounds and must change with them.
    const int chance = m_random.between(0, 9);
    const auto edit = [](EditKey key) { return InputEvent{.kind = InputEvent::Edit, .key = key}; };
    const InputEvent event = chance < 6   ? InputEvent{InputEvent::Text, {}, oneOf(kTexts)}
                             : chance < 8 ? InputEvent{InputEvent::Submit}
                             : chance < 9 ? edit(EditKey::EraseBack)
                                          : edit(EditKey::All);
    note(chance < 6   ? "type " + event.text
         : chance < 8 ? "key return"
         : chance < 9 ? "key erase"
                      : "select all");
    driver().input(event);
  }

  inline static const Monkey* s_playing = nullptr;  // for the last words of a crash

  Play& m_play;
  // `m_refusalEnds` is the number of the step that takes a refusal back, with 0 for none.
  int m_seed, m_taken = 0, m_refusalEnds = 0;
  bool m_troubles, m_patient, m_hastened = false;
  Weak<FightLogicManager> m_battle;
  Battles m_battles;
  Random m_random;
  std::deque<std::string> m_steps;
};

}  // namespace

// The monkey lives outside the try block, because the handler still needs its trail.
Battles playMonkey(Play& play, int seed, int steps, const Antics& antics) {
  Monkey monkey(play, seed, antics);
  try {
    for (int step = 0; step < steps; ++step) {
      monkey.step();
      if (antics.enough && antics.enough()) break;
    }
  } catch (const std::exception& error) {
    throw ScriptError(error.what() + ("\n" + monkey.trail()));
  }
  // Troubles that nobody has met yet must not reach the steps that follow on the same play.
  if (antics.troubles) {
    play.outside().refuseAfter(0, 0);
    play.outside().delay(Outside::kAny, 0, 0);
  }
  return monkey.battles();
}

}  // namespace plorx::drive
