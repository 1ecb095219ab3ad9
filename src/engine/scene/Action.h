#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace plorx {

class Node;

// Something that a node does over time. Made by the functions of `action` below and started by
// Node::runAction, once: a second run needs a new one. An error in a function that it calls ends
// that call, not the action.
class Action : public Counted {
 public:
  // Begins, or begins anew, on the node.
  virtual void start(Node& node) = 0;
  // Goes on by `delta` seconds. Nothing while it lasts; at its end the time that it did not need.
  virtual std::optional<double> step(Node& node, double delta) = 0;

  int tag() const { return m_tag; }
  void setTag(int tag) { m_tag = tag; }
  // It has ended or been stopped, which may happen in the middle of a step. It cannot run again.
  bool stopped() const { return m_stopped; }
  virtual void stop() { m_stopped = true; }
  virtual void setPaused(bool paused) { m_paused = paused; }
  // Stopped, paused or off stage. A callback may bring that about, and the step then ends there.
  bool halted(const Node& node) const;

 private:
  int m_tag = -1;
  bool m_stopped = false, m_paused = false;
};

using ActionRef = Ref<Action>;

namespace action {

// Moves on one node add up: each ends exactly on its target, plus what others have moved meanwhile.
ActionRef moveBy(double seconds, Vec2 offset);
ActionRef moveTo(double seconds, Vec2 target);
// Cubic, relative to where the node stands: two control points, then the end.
ActionRef bezierBy(double seconds, Vec2 control1, Vec2 control2, Vec2 end);
ActionRef jumpBy(double seconds, Vec2 offset, float height, int jumps);
ActionRef scaleTo(double seconds, float scaleX, float scaleY);
ActionRef scaleTo(double seconds, float scale);
ActionRef fadeTo(double seconds, int opacity);
ActionRef fadeIn(double seconds);
ActionRef fadeOut(double seconds);
ActionRef rotateBy(double seconds, float degrees);

ActionRef delay(double seconds);
ActionRef call(std::function<void()> function);
ActionRef removeSelf();
// Calls with the share of the time that has passed, up to 1.
ActionRef custom(double seconds, std::function<void(Node&, float)> function);
// Shakes what is drawn, less and less; where things are does not change.
ActionRef shake(double seconds, Vec2 reach);

// Each step starts with the time that the one before did not need, in the same frame.
ActionRef sequence(std::vector<ActionRef> steps);
ActionRef together(std::vector<ActionRef> parts);
ActionRef repeat(ActionRef inner, int times);
ActionRef repeatForever(ActionRef inner);

}  // namespace action
}  // namespace plorx
