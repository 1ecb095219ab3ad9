/*
 * Divides modules and recorded roads among the test shares, starts and restarts clients, turns
 * what is on the screen into comparable lines, and takes a road apart into single steps. A Detour
 * flattens a road into a queue, plays it up to a tap chosen by the seed, and from then on `goOn`
 * and `read` take steps off the front. The caller passes the Play on which they run, so a road
 * begun on one client can be continued on another.
 */
#include "AllModules.h"

#include <fmt/format.h>

#include <filesystem>
#include <random>

#include "drive/Driver.h"
#include "drive/Modules.h"
#include "drive/Road.h"
#include "drive/Sight.h"
#include "drive/WayHome.h"
#include "engine/controls/ScrollView.h"

namespace plorx::drive {
namespace {

// The blank belongs to it: it keeps out other steps that merely begin with these letters, and
// cutting it off leaves just the target.
constexpr std::string_view kTap = "tap ";

bool isTap(const std::string& step) { return step.starts_with(kTap); }

// It says what is there at this very moment.
bool isGlance(const std::string& step) {
  // The closing 0 is the time to wait, as in "gone btn_ok 0".
  return step.ends_with(" 0") && (step.starts_with("until ") || step.starts_with("gone "));
}

// In the direction in which it scrolls; what is at an end stays there when more comes.
std::string placeIn(const ScrollView& list) {
  // Upright lists run from the least offset up to 0, horizontal ones from 0 down to the least.
  // With least.y at -300, an offset of -200 reads "100 from its beginning" and 0 reads "at its
  // end". A list too short to scroll counts as being at its beginning, as that is asked first.
  const Vec2 least = list.minOffset(), offset = list.offset();
  const bool upright = list.direction() != ScrollView::Direction::Horizontal;
  const float gone = upright ? offset.y - least.y : -offset.x;
  const float left = upright ? -offset.y : offset.x - least.x;
  if (gone < 1) return "at its beginning";
  return left < 1 ? "at its end" : fmt::format("{:.0f} from its beginning", gone);
}

}  // namespace

std::vector<std::string> modulesOf(int share) {
  const char* only = std::getenv("MODULE");
  std::vector<std::string> some;
  for (int place = 0; const std::string& module : moduleOpenings(PLORX_SOURCE_DIR)) {
    // With a filter, share 0 gets all that match and the other shares get none. Otherwise they are
    // dealt out in turn: share 1 of 4 gets places 1, 5, 9 and so on.
    if (only ? share == 0 && module.starts_with(only) : place++ % kShares == share) {
      some.push_back(module);
    }
  }
  return some;
}

std::vector<std::string> screensOf(int share) {
  std::vector<std::string> some = modulesOf(share);
  // Must equal the whole opening, including the blank at its end. It is removed after the dealing,
  // so the other modules keep their shares.
  std::erase(some, "MODULE_COMMON_BAR ");
  return some;
}

std::unique_ptr<Play> arrive(const std::string& road) {
  auto play = std::make_unique<Play>(Play::Options{.source = PLORX_SOURCE_DIR, .pictures = false});
  play->playOther(road);
  play->driver().calm();
  return play;
}

void startAgain(Play& play) {
  play.restart("");
  goHome(play);
}

std::vector<std::string> roads() {
  std::vector<std::string> names;
  for (const auto& file : std::filesystem::directory_iterator(PLORX_SOURCE_DIR "/tests/roads")) {
    if (file.path().extension() == ".road") names.push_back(file.path().stem().string());
  }
  // A directory is listed in no particular order; without sorting, shares run in separate
  // processes could overlap or miss a road.
  std::ranges::sort(names);
  return names;
}

Looks looksOf(const Director& director) {
  Looks looks;
  for (const Sighting& seen : lookAt(director)) {
    const Node& node = *seen.node;
    const auto* widget = dynamic_cast<const Widget*>(&node);
    const auto* list = dynamic_cast<const ScrollView*>(&node);
    const std::string text = node.shownText();
    if (!text.empty()) looks.insert(describe(node) + ": " + text);
    if (list) looks.insert(describe(node) + " " + placeIn(*list));
    // One node can add up to three lines: its text, its scroll position and, if it takes touches,
    // itself.
    if (widget && widget->touches() != Widget::Touches::Off) looks.insert(describe(node));
  }
  return looks;
}

Looks withoutGrowth(Looks looks) {
  std::erase_if(looks, [](const std::string& look) {
    return look.find("'label_linli'") != look.npos || look.find("'Text_Time'") != look.npos;
  });
  return looks;
}

std::deque<std::string> Detour::stepsOf(const std::string& road) {
  std::deque<std::string> steps;
  playRoad(readFile(PLORX_SOURCE_DIR "/tests/roads/" + road + ".road"), road,
           [&](const std::string& step, Words& words) {
             const std::string rest = words.rest();
             // A named part is replaced by its own steps, at any depth; parts/resume stays a
             // single step.
             if (step == "road" && rest.starts_with("parts/") && rest != "parts/resume") {
               std::ranges::move(stepsOf(rest), std::back_inserter(steps));
             } else {
               steps.push_back(step == "shot" ? "wait 0.3" : step + " " + rest);
             }
           });
  return steps;
}

std::vector<std::string> Detour::roadsOf(int share) {
  const char* only = std::getenv("ROAD");
  std::vector<std::string> some;
  for (int place = 0; const std::string& road : roads()) {
    const std::deque<std::string> steps = stepsOf(road);
    // Skipped before `place` is counted, so the shares stay even. The seeded constructor divides
    // by the number of taps and relies on there being one.
    if (std::ranges::count(steps, "server stop") > 0 || std::ranges::none_of(steps, isTap))
      continue;
    if (only ? share == 0 && road.starts_with(only) : place++ % kShares == share) {
      some.push_back(road);
    }
  }
  return some;
}

Detour::Detour(std::deque<std::string> steps)
    : play(std::make_unique<Play>(Play::Options{.source = PLORX_SOURCE_DIR, .pictures = false})),
      m_steps(std::move(steps)) {}

Detour::Detour(const std::string& road, unsigned seed) : Detour(stepsOf(road)) {
  auto taps = std::mt19937(seed)() % static_cast<size_t>(std::ranges::count_if(m_steps, isTap));
  // Stops in front of the chosen tap without playing it. With `taps` at 1 the first tap is played
  // and the second stays next.
  for (; !isTap(m_steps.front()) || taps-- > 0; m_steps.pop_front()) {
    play->playSteps(m_steps.front(), road);
  }
}

std::string Detour::tapsNext() const { return isTap(next()) ? next().substr(kTap.size()) : ""; }

void Detour::replaceNext(const std::vector<std::string>& steps) {
  // Needs a step to replace; an empty list simply drops it.
  m_steps.pop_front();
  m_steps.insert(m_steps.begin(), steps.begin(), steps.end());
}

bool Detour::readsNext() const {
  return next().starts_with("expect ") || next().starts_with("item ") ||
         next().starts_with("same ");
}

bool Detour::goOn(Play& on) {
  if (m_steps.empty()) return false;
  // Steps that only read, or that look at this very moment, are dropped unplayed and count as
  // done.
  const bool need = !readsNext() && !isGlance(next());
  m_last = next();
  m_complaint = need ? read(on) : "";
  if (!need) m_steps.pop_front();
  return m_complaint.empty();
}

std::string Detour::read(Play& on, int times) {
  const std::string step = next();
  // Taken off before it is played, so a step that fails is used up as well.
  m_steps.pop_front();
  std::string wrong;
  do {
    try {
      on.playSteps(step, "");
      return "";
    } catch (const ScriptError& error) {
      wrong = error.what();
      // An error reported by the client itself is passed on at once, without another try; other
      // script errors become the returned text.
      if (wrong.find("the client reports") != wrong.npos) throw;
    }
  } while (--times > 0);
  return wrong;
}

}  // namespace plorx::drive
