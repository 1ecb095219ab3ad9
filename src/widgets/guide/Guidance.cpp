#include "widgets/guide/Guidance.h"

#include <algorithm>
#include <map>

#include "engine/base/Guard.h"
#include "engine/controls/Button.h"
#include "engine/controls/PageView.h"
#include "engine/controls/Text.h"
#include "engine/scene/Director.h"
#include "engine/scene/Touch.h"
#include "net/NetDialogs.h"
#include "player/guide/GuideData.h"
#include "runtime/ErrorCodes.h"
#include "runtime/ScriptMgr.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

// A server that goes on refusing must not hold the player for good.
constexpr int kMostRefusals = 3;

struct Refusals {
  std::map<int, int> ofGuide;
};

// How far something has to move to lie between two edges.
float wayInto(float from, float to, float low, float high) {
  return from < low ? low - from : to > high ? high - to : 0;
}

void scrollIntoView(const Node& node, ScrollView& list) {
  if (auto* pages = dynamic_cast<PageView*>(&list)) {
    for (int i = 0; i < pages->pages(); ++i) {
      if (&node == pages->page(i) || node.isBelow(*pages->page(i))) pages->jumpToPage(i);
    }
    return;
  }
  const Rect box = list.toWorld().inverse().apply(node.worldBox());
  const Size room = list.contentSize();
  const Vec2 wanted = list.offset() + Vec2{wayInto(box.x, box.maxX(), 0, room.width),
                                           wayInto(box.y, box.maxY(), 0, room.height)};
  const Vec2 least = list.minOffset();
  if (wanted == list.offset()) return;
  list.setOffset({std::clamp(wanted.x, least.x, 0.f), std::clamp(wanted.y, least.y, 0.f)});
}

// The handler is asked for at the tap: it may have been bound anew by then.
template <class W, class Binding = Bound<W>>
View::Call clickOf(Node& node) {
  if (!node.attached<Binding>()) return {};
  return [&node] {
    const Binding& bound = *node.attached<Binding>();
    if (const auto click = bound.cb_click; click && bound.qk_listener) click(static_cast<W&>(node));
  };
}

bool keepsAllTouches(const Node& node) {
  const auto takes = [](const Ref<TouchListener>& listener) {
    return listener->enabled && listener->swallow;
  };
  if (!std::ranges::any_of(node.touchListeners(), takes)) return false;
  const Rect box = node.worldBox();
  return box.width >= kWorldSize.width - 1 && box.height >= kWorldSize.height - 1;
}

// Whether something that takes every touch comes after the node in the order of drawing: a popup,
// too, though withinReach() knows a way on through its buttons. A finger's overlay does not count:
// the next one replaces it.
class CoverSearch {
 public:
  CoverSearch(const Node& node, bool countsWaiting, std::function<bool(const Node&)> counts = {})
      : m_node(node), m_countsWaiting(countsWaiting), m_counts(std::move(counts)) {}

  bool finds(const Node& node) {
    if (&node == &m_node) m_passed = true;
    if (&node == &m_node || !node.visible()) return false;
    if (const auto* tip = dynamic_cast<const GuideTip*>(&node); tip && tip->points()) return false;
    if (!m_countsWaiting && node.name() == kNotiLayer) return false;
    if (m_passed && keepsAllTouches(node) && (!m_counts || m_counts(node))) return true;
    return std::ranges::any_of(node.children(), [this](const Ref<Node>& c) { return finds(*c); });
  }

 private:
  const Node& m_node;
  const bool m_countsWaiting;
  const std::function<bool(const Node&)> m_counts;
  bool m_passed = false;
};

bool isPlayedInCampaign(int guide) {
  return GuideManager::getInstance().getGuideConfig(guide, config_system_module_id) ==
         MODULE_QXZL_PT;
}

// The step of a screen that says what it does in a function. Whom a lesson has led there is also
// led out when it is over, though the next one waits for a level; but on the campaign's maps he
// plays on.
class StepFollower : public GuideFollower {
 public:
  StepFollower(std::function<bool(int)> step, View back)
      : m_step(std::move(step)), m_back(std::move(back)) {}

 protected:
  bool lead(int guide) override {
    if (guide == 0) return !m_back || !m_hasTaught;
    const bool isOurs = m_step(guide);
    if (isOurs && !isTipGuide(guide)) m_hasTaught = !isPlayedInCampaign(guide);
    return isOurs || !m_back || isTipGuide(guide);
  }
  void leadOut() override {
    if (onStage()) pointAt(m_back);
  }

 private:
  const std::function<bool(int)> m_step;
  const View m_back;
  bool m_hasTaught = false;
};

}  // namespace

GuideTip& pointAt(const View& button, Callback<> action) {
  if (!button) throw ScriptError("button error");
  for (Node* above = button->parent(); above; above = above->parent()) {
    if (auto* list = dynamic_cast<ScrollView*>(above)) scrollIntoView(button.node(), *list);
  }
  return GuideTip::addGuideTipWithCButton(button.node(), std::move(action));
}

GuideTip& pointAt(const View& button) {
  if (!button) throw ScriptError("button error");
  Node& node = button.node();
  for (const View::Call& click : {clickOf<Button, BoundButton>(node), clickOf<Text>(node),
                                  clickOf<Widget>(node), clickOf<Node, ImageTouch>(node)}) {
    if (click) return pointAt(button, {&node, click});
  }
  throw ScriptError("nothing is bound to '" + node.name() + "': pointAt() needs its action");
}

bool isFreeToLead(const View& ui) {
  return ui->shown() && !GuideData::getInstance().isReporting() &&
         !CoverSearch(ui.node(), true).finds(*Director::get().runningScene());
}

bool isCovered(const Node& node, std::function<bool(const Node& cover)> counts) {
  return CoverSearch(node, false, std::move(counts)).finds(*Director::get().runningScene());
}

GuideFollower& followGuide(const View& ui, std::function<void(int guide)> step) {
  const auto always = [step = std::move(step)](int guide) {
    step(guide);
    return true;
  };
  return followGuide(ui, always, {});
}

GuideFollower& followGuide(const View& ui, std::function<bool(int guide)> step, const View& back) {
  const auto follower = make<StepFollower>(std::move(step), back);
  ui->addChild(follower);
  return *follower;
}

GuideFollower& followGuide(const View& ui, int guide, View::Call step, const View& back) {
  const auto ifOurs = [guide, step = std::move(step)](int running) {
    if (running == guide) step();
    return running == guide;
  };
  return followGuide(ui, ifOurs, back);
}

void reportGuide(int guide, const Reply& then) { GuideData::getInstance().report(guide, then); }

void reportIfCurrent(int guide) {
  if (GuideManager::getInstance().isCurrentGuideId(guide)) reportGuide(guide);
}

Reply endingGuide(const Owner& owner, int guide, View::Call done) {
  const auto succeeded = [guide, done = std::move(done)] {
    if (done) done();
    reportIfCurrent(guide);
  };
  return onAnswer(owner, succeeded, [guide](int code) {
    CCMessageBoxForErrno(code);
    refusedInGuide(guide, code);
  });
}

void refusedInGuide(int guide, int code) {
  if (!GuideManager::getInstance().isCurrentGuideId(guide)) return;
  int& refusals = ScriptMgr::current().get<Refusals>().ofGuide[guide];
  if (!isServerTrouble(code) || ++refusals > kMostRefusals) reportGuide(guide);
}

}  // namespace plorx
