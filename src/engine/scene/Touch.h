#pragma once

#include <functional>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace plorx {

class Node;
class TouchListener;

// One finger from its press to its release, in world space.
class Touch {
 public:
  Vec2 start() const { return m_start; }
  Vec2 previous() const { return m_previous; }
  Vec2 at() const { return m_at; }
  // For a listener that is just being asked: something inside its node has claimed the touch.
  bool fromInside() const { return m_fromInside; }
  // From now on this touch belongs to `listener` alone: all others get "cancelled".
  void takeOver(const TouchListener& listener);

 private:
  friend class TouchDispatcher;
  Vec2 m_start, m_previous, m_at;
  bool m_fromInside = false;
  const TouchListener* m_only = nullptr;
};

// What a node does with touches. Listeners are asked from the node drawn on top downwards.
class TouchListener : public Counted {
 public:
  // True claims the touch; only claimers hear how it goes on.
  std::function<bool(Touch&)> onBegan;
  std::function<void(Touch&)> onMoved, onEnded, onCancelled;
  // Keeps a claimed touch from those below. Read after onBegan has returned.
  bool swallow = true;
  // Also hears touches that something inside the node has claimed, to take them over: a list that
  // is dragged by one of its buttons.
  bool fromInside = false;
  bool enabled = true;
};

// One touch at a time; further fingers are ignored.
class TouchDispatcher {
 public:
  void began(const std::vector<Ref<Node>>& roots, Vec2 at);
  void moved(Vec2 at);
  void ended(Vec2 at);
  void cancelled();
  bool active() const { return m_active; }
  // Who has claimed the touch, in the order in which they were asked.
  std::vector<Ref<Node>> claimers() const;

 private:
  struct Claim {
    Ref<Node> node;
    Ref<TouchListener> listener;
  };
  bool ask(const Ref<Node>& node, const Ref<TouchListener>& listener);
  void askAbove(const Ref<Node>& claimer);
  void tell(std::function<void(Touch&)> TouchListener::*what);
  bool handOver();

  bool m_active = false;
  Touch m_touch;
  std::vector<Claim> m_claims;
};

}  // namespace plorx
