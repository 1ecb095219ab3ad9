#include "drive/WayHome.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>

#include "battle/driver/FightLogicManager.h"
#include "drive/Driver.h"
#include "drive/Play.h"
#include "drive/Sight.h"
#include "engine/base/Guard.h"
#include "engine/controls/Button.h"
#include "engine/draw/Easel.h"
#include "engine/scene/Director.h"
#include "player/guide/GuideManager.h"
#include "ui/ModulesManager.h"

namespace plorx::drive {
namespace {

// Of half a second or more. The tutorial may have a long way to lead, and a battle takes its time.
constexpr int kMostTurns = 250, kMostTurnsInAll = 3000;
constexpr size_t kRemembered = 12;

bool holdsAny(const std::string& text, std::initializer_list<std::string_view> words) {
  return std::ranges::any_of(words, [&](auto word) { return text.find(word) != text.npos; });
}

// How often he would try a plain way out before he tries this.
int reluctance(const Sighting& control) {
  const auto* button = dynamic_cast<const Button*>(control.node.get());
  std::string looks = control.node->name();
  std::ranges::transform(looks, looks.begin(), [](unsigned char c) { return std::tolower(c); });
  if (button) looks += textOf(*button) + (button->skin() ? button->skin()->id : "");
  if (button && holdsAny(looks, {"close", "back", "return", "quit", "返回", "关闭", "退出"}))
    return 0;
  if (holdsAny(looks, {"cancel", "cancle", "取消", "enter", "pause"})) return 1;
  if (holdsAny(looks, {"ok", "sure", "confirm", "确定"}) || coversWindow(control.inSight)) return 2;
  return button ? 5 : 7;
}

class Wanderer {
 public:
  explicit Wanderer(Play& play) : m_play(play) {}

  void goHome() {
    for (int turns = 0, inAll = 0; turns < kMostTurns && inAll < kMostTurnsInAll; ++inAll) {
      if (director().ended()) m_play.restart("");
      // A loader waits for the painters, and they do not go by the road's clock.
      if (Easel* easel = director().easel()) easel->finish();
      driver().calm();
      if (isHome()) return;
      const bool led = followFinger();
      if (!led) tapSomething();
      if (!led && !isFighting()) ++turns;
      driver().wait(Driver::kPace);
    }
    m_taps.erase(m_taps.begin(), m_taps.end() - std::min(m_taps.size(), kRemembered));
    throw ScriptError(fmt::format("no way leads to the city from {}; the last taps:\n  {}",
                                  fmt::join(screensShown(director()), ", "),
                                  fmt::join(m_taps, ", ")));
  }

 private:
  Driver& driver() { return m_play.driver(); }
  Director& director() { return driver().director(); }

  static bool isFighting() {
    const FightLogicManager* battle = FightLogicManager::living();
    return battle && !battle->result;
  }

  bool isHome() {
    return isInCity() && std::ranges::any_of(withinReach(director()), [](const Sighting& control) {
             return isAt(*control.node, "node_head_info/root_pnl");
           });
  }

  // Every other time, for something may lie over it.
  bool followFinger() {
    const std::vector<Sighting> fingers = findShown(director(), "GuideTip/Image_1");
    m_followed = !m_followed && !fingers.empty();
    if (m_followed) tap(fingers.front());
    return m_followed;
  }

  void tapSomething() {
    // Nobody gets in without a name.
    if (director().wantsText() && !findShown(director(), "but_enter").empty()) {
      for (const EditKey key : {EditKey::All, EditKey::EraseBack}) {
        driver().input({.kind = InputEvent::Edit, .key = key});
      }
      driver().type(fmt::format("归人{}", m_taps.size()));
    }
    const std::vector<Sighting> controls = withinReach(director());
    // The tutorial would only lead him back into a battle that he gives up.
    if (isFighting() && !GuideManager::getInstance().getGuideTag() &&
        std::ranges::any_of(controls, [](auto& one) { return isAt(*one.node, "btn_auto"); })) {
      return;
    }
    std::set<std::string> place;
    for (const Sighting& control : controls) place.insert(describe(*control.node));
    std::map<std::string, int>& tries = m_tries[place];
    const auto best = std::ranges::min_element(controls, {}, [&](const Sighting& control) {
      return reluctance(control) + tries[describe(*control.node)];
    });
    if (best == controls.end()) return;
    ++tries[describe(*best->node)];
    tap(*best);
  }

  // What covers the window is meant to be tapped beside what stands on it.
  void tap(const Sighting& control) {
    m_taps.push_back(describe(*control.node));
    const bool beside = coversWindow(control.inSight) && m_taps.size() % 3 != 0;
    driver().holdAt(beside ? Vec2{12, 12} : control.inSight.center());
    driver().release();
  }

  Play& m_play;
  // By the controls that he sees together.
  std::map<std::set<std::string>, std::map<std::string, int>> m_tries;
  std::vector<std::string> m_taps;
  bool m_followed = false;
};

}  // namespace

void goHome(Play& play) { Wanderer(play).goHome(); }

}  // namespace plorx::drive
