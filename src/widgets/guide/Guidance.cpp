#include "widgets/guide/Guidance.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/controls/Button.h"
#include "engine/controls/PageView.h"
#include "engine/controls/Text.h"
#include "engine/scene/Director.h"
#include "engine/scene/Touch.h"
#include "player/guide/GuideData.h"

namespace plorx {
namespace {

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
  const Rect box = node.worldBox();
  return box.width >= kWorldSize.width - 1 && box.height >= kWorldSize.height - 1 &&
         std::ranges::any_of(node.touchListeners(), [](const Ref<TouchListener>& listener) {
           return listener->enabled && listener->swallow;
         });
}

// Whether something that takes every touch comes after the layout in the order of drawing. A
// finger's overlay does not count: the next one replaces it.
class CoverSearch {
 public:
  explicit CoverSearch(const Node& layout) : m_layout(layout) {}

  bool finds(const Node& node) {
    if (&node == &m_layout) m_passed = true;
    if (&node == &m_layout || !node.visible()) return false;
    if (const auto* tip = dynamic_cast<const GuideTip*>(&node); tip && tip->points()) return false;
    if (m_passed && keepsAllTouches(node)) return true;
    return std::ranges::any_of(node.children(), [this](const Ref<Node>& c) { return finds(*c); });
  }

 private:
  const Node& m_layout;
  bool m_passed = false;
};

// Lives in a screen's layout, and begins anew whenever that comes on stage.
class Follower : public Node {
 public:
  Follower(std::function<bool(int)> step, View back)
      : m_step(std::move(step)), m_back(std::move(back)) {}

 protected:
  void onEnter() override {
    m_served = 0;
    m_leadsOut = false;
    schedule("follow", [this](double) { follow(); });
  }

 private:
  void follow() {
    const GuideManager& guides = GuideManager::getInstance();
    const int guide = guides.getRunningGuideId();
    if (guide == 0) m_served = 0;
    if (guide == 0) return;
    const bool isNew = guide != m_served;
    if (!(isNew || (m_leadsOut && !GuideTip::live())) || !isFreeToLead(View(*parent()))) return;
    if (isNew) {
      m_served = guide;
      m_leadsOut = !m_step(guide) && m_back && guide == guides.getCurrentGuideId();
    }
    if (m_leadsOut && onStage()) pointAt(m_back);
  }

  std::function<bool(int)> m_step;
  View m_back;
  int m_served = 0;
  bool m_leadsOut = false;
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
         !CoverSearch(ui.node()).finds(*Director::get().runningScene());
}

void followGuide(const View& ui, std::function<void(int guide)> step) {
  followGuide(ui,
              [step = std::move(step)](int guide) {
                step(guide);
                return true;
              },
              {});
}

void followGuide(const View& ui, std::function<bool(int guide)> step, const View& back) {
  ui->addChild(make<Follower>(std::move(step), back));
}

void reportGuide(int guide, const Reply& then) { GuideData::getInstance().report(guide, then); }

void reportIfCurrent(int guide) {
  if (GuideManager::getInstance().isCurrentGuideId(guide)) reportGuide(guide);
}

}  // namespace plorx
