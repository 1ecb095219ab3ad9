/*
 * Opens modules from the city, leaves them again and looks for what stays behind. An examination
 * visits a module twice undisturbed, then once for each request that it sent, with that request
 * refused. Each visit looks for new nodes that are off the stage but alive, and counts of timers,
 * listeners and overlay nodes from after the first visit and after the last must agree. Findings
 * travel as ScriptError up to the tests. The visits share one play, so each must end in the city
 * for the next to begin there. A second test plants faults to show that they are found.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <set>

#include "AllModules.h"
#include "drive/Driver.h"
#include "drive/Outside.h"
#include "drive/Play.h"
#include "drive/Sight.h"
#include "engine/base/Guard.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "player/AnsDataManager.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "widgets/Screen.h"

namespace plorx::drive {
namespace {

constexpr int kRefusal = 9;  // a code that the connection shows in a dialog
// Bounds the way out, so that a module which opens a new layer for each one closed cannot hold the
// visitor forever.
constexpr int kMostLayers = 6;

// A player in the city who opens modules and comes back.
class Visitor {
 public:
  explicit Visitor(std::string road) : m_road(std::move(road)) { arrive(); }

  // The first visit may wake a manager that stays; the next ones must leave nothing behind.
  void examine(const std::string& module) {
    visit(module, {});
    const std::string before = running();
    // The second undisturbed visit gives the number of requests: with 3 of them, three more visits
    // follow, with 0, 1 and 2 let through before the refusal.
    for (int refused = 0, requests = visit(module, {}); refused < requests; ++refused) {
      try {
        visit(module, refused);
      } catch (const ScriptError& error) {
        throw ScriptError(fmt::format("with request {} refused: {}", refused + 1, error.what()));
      }
    }
    const std::string after = running();
    if (after != before) throw ScriptError(before + " have become " + after);
  }

  void arrive() {
    // The old play is gone before the new one is built; a plain assignment would keep both alive
    // for a while.
    m_play.reset();
    m_play = drive::arrive(m_road);
  }

 private:
  Driver& driver() { return m_play->driver(); }
  Director& director() { return driver().director(); }

  // Gives the number of requests that the module has opened with.
  int visit(const std::string& module, std::optional<int> refused) {
    // Taken before the module opens: this is what leave() must see again to know that it is back.
    const std::set<std::string> city = controls();
    const std::vector<Weak<Node>> old = nodes();
    const size_t sentBefore = m_play->outside().sent().size();
    if (refused) m_play->outside().refuseAfter(*refused, kRefusal);
    m_play->play(fmt::format("open {}\n{}", module, refused ? "wait 0.3" : "shot -"), "visit");
    // Lifted before leaving, so that the way out is not refused as well. The count below also
    // stops here, without the requests of the way out.
    m_play->outside().refuseAfter(0, 0);
    const size_t requests = m_play->outside().sent().size() - sentBefore;

    std::set<const Node*> known;
    // A node that died during the visit gives null here, so a new node at its old address is not
    // mistaken for a known one.
    for (const Weak<Node>& node : old) known.insert(node.get());
    std::vector<Weak<Node>> brought = nodes();
    std::erase_if(brought, [&](const Weak<Node>& node) { return known.contains(node.get()); });
    leave(city);
    for (const Weak<Node>& node : brought) {
      // What is gone or still on stage is in order. A child is passed over because its parent
      // holds it, so a held panel is reported once and not for each of its parts.
      if (!node || node->onStage() || node->parent()) continue;
      throw ScriptError(describe(*node.get()) + " has left the stage and is still held");
    }
    return static_cast<int>(requests);
  }

  // By the back key, else by a button that looks like a way out, else by the city's own id.
  void leave(const std::set<std::string>& city) {
    // Each round tries the back key first and presses a button only if the topmost control is
    // still the same. With neither, the city is opened directly.
    for (int layers = 0; layers < kMostLayers && !isIn(city); ++layers) {
      const Weak<Node> top = topControl();
      driver().back();
      driver().calm();
      if (top.get() != topControl().get()) continue;
      const std::optional<Vec2> button = wayOut();
      if (!button) break;
      driver().holdAt(*button);
      driver().release();
      driver().wait(Driver::kPace);
      driver().calm();
    }
    if (!isIn(city)) m_play->play("open MODULE_MAIN_SCENE\nscene 9", "leaving");
    m_play->checkNothingWaits();
  }

  std::optional<Vec2> wayOut() {
    // The order of the words is a ranking: a control with "close" in its name wins over each
    // "btn_ok", wherever the two stand.
    for (const char* word : {"close", "back", "return", "cancel", "btn_ok"}) {
      for (const Sighting& control : withinReach(director())) {
        if (control.node->name().find(word) != std::string::npos) return control.inSight.center();
      }
    }
    return {};
  }

  Weak<Node> topControl() {
    const std::vector<Sighting> all = withinReach(director());
    return all.empty() ? nullptr : all.front().node.get();
  }

  std::set<std::string> controls() {
    std::set<std::string> names;
    // Described rather than kept as pointers, so that a city built anew still compares equal.
    // Controls with the same description count once.
    for (const Sighting& control : withinReach(director())) names.insert(describe(*control.node));
    return names;
  }

  bool isIn(const std::set<std::string>& city) {
    return director().runningScene()->tag() == MODULE_MAIN_SCENE && controls() == city;
  }

  std::vector<Weak<Node>> nodes() {
    std::vector<Weak<Node>> all;
    for (const Ref<Node>& root : director().roots()) all.emplace_back(root.get());
    // The list grows while it is walked, which reaches all descendants. It goes by index because
    // growing may move the elements.
    for (size_t i = 0; i < all.size(); ++i) {
      for (const Ref<Node>& child : all[i]->children()) all.emplace_back(child.get());
    }
    return all;
  }

  // In a city that has just settled, so that the two counts compare.
  std::string running() {
    m_play->play("open MODULE_MAIN_SCENE\nscene 9\nwait 1.5", "counting");
    return fmt::format("{} timers, {} listeners, {} nodes above the scene",
                       director().scheduler().count(), director().events().count(),
                       director().overlay().children().size());
  }

  std::string m_road;
  std::unique_ptr<Play> m_play;
};

struct Modules : testing::TestWithParam<Share> {};

TEST_P(Modules, OpenSurviveRefusalsAndLeaveNothingBehind) {
  const auto& [road, share] = GetParam();
  Visitor visitor(road);
  for (const std::string& module : modulesOf(share)) {
    SCOPED_TRACE(module);
    try {
      visitor.examine(module);
    } catch (const std::exception& error) {
      ADD_FAILURE() << error.what();
      // After a failure he may be stuck anywhere, so the next module gets a new player.
      visitor.arrive();
    }
  }
}

// Asks the server when it opens, and has the fault that it is given.
struct Specimen : Screen {
  using Fault = std::function<void(Specimen&)>;
  Specimen(const Fault& opened, const Fault& refused) : Screen("errorcode") {
    bindClose("btn_ok", "关闭");
    // The callback copies `refused`, for the answer can come after the constructor's parameters
    // are gone.
    AnsDataManager::getInstance().reqRank(1, onAnswer([] {}, [=, this](int) { refused(*this); }));
    opened(*this);
  }
};

TEST(ModulesExamination, FindsWhatItIsThereFor) {
  // Declared first and so destroyed last: the held screens and timers go while his play still
  // stands.
  Visitor visitor("city");
  std::vector<Ref<Node>> held;
  std::vector<Timer> timers;
  const Specimen::Fault none = [](Specimen&) {};
  // Each case plants one fault and names the words that must report it. The timer is found because
  // the visits after the first count add more of them.
  const std::tuple<Specimen::Fault, Specimen::Fault, std::string> cases[] = {
      {none, none, "nothing"},
      {[&](Specimen& screen) { held.emplace_back(&screen); }, none, "is still held"},
      {[&](Specimen&) { timers.emplace_back(1, [](double) {}); }, none, "have become"},
      {none, [](Specimen& screen) { screen.ui["list"]; }, "with request 1 refused"},
  };
  for (const auto& [opened, refused, finding] : cases) {
    ModulesManager::getInstance().addPopup(
        999, [opened, refused](const ModuleRequest&) { return make<Specimen>(opened, refused); });
    // Stays so if nothing is thrown, which is what the first case expects.
    std::string found = "nothing";
    try {
      visitor.examine("999");
    } catch (const ScriptError& error) {
      found = error.what();
    }
    EXPECT_NE(found.find(finding), std::string::npos) << found;
  }
}

INSTANTIATE_TEST_SUITE_P(, Modules, sharesOf({"city", "veteran"}), nameOfShare);

}  // namespace
}  // namespace plorx::drive
