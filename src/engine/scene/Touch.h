#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "engine/scene/LastTap.h"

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
  // Only holds touches back: nothing happens at a tap.
  bool wall = false;
  // Asked without a touch: whether it would keep one at this place from those below. Where nothing
  // is set, `swallow` tells it for all places.
  std::function<bool(Vec2 at)> takes;
  // The mouse's wheel or two fingers on a touchpad, over the node or what stands in it: how far a
  // finger would have dragged. False leaves it to whatever is outside.
  std::function<bool(Vec2 by)> onWheel;
};

// One touch at a time; further fingers are ignored.
//
// The second half of a double tap is for what the first half has tapped. What has appeared under
// the finger meanwhile does not hear of it.
//
// A press is cancelled when a popup comes over it.
class TouchDispatcher {
 public:
  // The times are real seconds, by a clock that only this class reads: the earliest moment at which
  // the finger can have come down, and the latest at which it was lifted. During a slow frame the
  // player sees nothing new, however long it takes.
  void began(const std::vector<Ref<Node>>& roots, Vec2 at, double earliest);
  void moved(Vec2 at);
  // True if it was a tap: nobody has taken the touch over, as a list does that is dragged.
  bool ended(Vec2 at, double latest);
  void cancelled();
  // Tells "cancelled" to those who have left the stage with the finger on them.
  void dropAbsent();
  // Tells "cancelled" to those who are pressed under a popup that has just opened.
  void cover(const std::vector<Ref<Node>>& roots, const Node& popup);
  // The touch is the second half of a double tap on one control.
  bool repeats() const { return m_repeats; }
  // Who has claimed the touch, in the order in which they were asked.
  std::vector<Ref<Node>> claimers() const;

 private:
  struct Claim {
    Ref<Node> node;
    Ref<TouchListener> listener;
    std::vector<Ref<Node>> above;  // the screen that it belongs to lives until it has heard the end
  };
  bool ask(const Ref<Node>& node, const Ref<TouchListener>& listener);
  void askAbove(const Ref<Node>& claimer);
  void tell(std::function<void(Touch&)> TouchListener::* what);
  bool handOver();
  void drop(bool (*which)(const Claim&));

  bool m_active = false, m_repeats = false;
  Touch m_touch;
  std::vector<Claim> m_claims;
  LastTap m_lastTap;
  std::optional<LastTap::Control> m_tapped;  // what this touch taps, if it is going to be a tap
};

// Tells what lies there, from inside outwards.
void turnWheel(const std::vector<Ref<Node>>& roots, Vec2 at, Vec2 by);

// What a touch at this place would be for; null where there is nothing.
const Node* takerAt(const std::vector<Ref<Node>>& roots, Vec2 at);

// Whether a touch at this place would be for the popup.
bool covers(const std::vector<Ref<Node>>& roots, const Node& popup, Vec2 at);

// Whether a finger can do anything on the node's screen, also where a popup lies over it: false
// while something above holds back every tap and has nothing to be tapped itself. Without a node:
// whether there is anything at all for a finger to do.
bool withinReach(const std::vector<Ref<Node>>& roots, const Node* node = nullptr);

}  // namespace plorx
