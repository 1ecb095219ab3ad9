/*
 * Changes nodes over time. An action is started on a node and then stepped with the seconds that
 * have passed; it answers with nothing while it lasts and with the unused time at its end, which
 * the groups pass on. Interval turns time into a share from 0 to 1 for the actions that last, Call
 * takes no time, and the groups nest other actions. As a callback can stop, pause or remove
 * things, the groups look at stopped() and halted() between parts.
 */
#include "engine/scene/Action.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Guard.h"
#include "engine/scene/Node.h"

namespace plorx {
namespace {

// Frames of 1/60 s do not add up to exactly the length of an action.
constexpr double kSlack = 1e-9;

// Lasts a fixed time and is told which share of it has passed.
class Interval : public Action {
 public:
  explicit Interval(double seconds) : m_seconds(seconds) {}

  // Resets the clock and lets begin note where the node stands now, so that Repeat can start the
  // same object again.
  void start(Node& node) final {
    m_elapsed = 0;
    begin(node);
  }

  // An action of 0.5 s that stands at 0.48 s and gets 0.05 s reports share 1 and returns 0.03. One
  // of 0 s ends in its first step, before any division by its length.
  std::optional<double> step(Node& node, double delta) final {
    m_elapsed += delta;
    const bool ended = m_elapsed + kSlack >= m_seconds;
    progress(node, ended ? 1.f : static_cast<float>(m_elapsed / m_seconds));
    if (!ended) return {};
    // kSlack may end it a hair early, and the rest must not be negative.
    return std::max(0.0, m_elapsed - m_seconds);
  }

 protected:
  virtual void begin(Node&) {}
  virtual void progress(Node& node, float share) = 0;

 private:
  double m_seconds;
  double m_elapsed = 0;
};

class Path : public Interval {
 public:
  // Where it is after a share of its time, if nothing else moves the node.
  using Curve = std::function<Vec2(Vec2 from, float share)>;
  Path(double seconds, Curve curve) : Interval(seconds), m_curve(std::move(curve)) {}

 protected:
  void begin(Node& node) override {
    m_from = m_last = node.position();
    m_byOthers = {};
  }
  void progress(Node& node, float share) override {
    // What has changed since m_last was set is the work of others and is kept. With moves by 10
    // and by 4 along x on one node, halfway the first sets 5 and the second 5 + 2 = 7; at the end
    // the first sets 10 + 2 = 12 and the second 4 + 10 = 14.
    m_byOthers += node.position() - m_last;
    m_last = m_curve(m_from, share) + m_byOthers;
    node.setPosition(m_last);
  }

 private:
  Curve m_curve;
  Vec2 m_from, m_last, m_byOthers;
};

class Shake : public Interval {
 public:
  // Twelve full swings a second, so 6 in half a second.
  Shake(double seconds, Vec2 reach) : Interval(seconds), m_swings(seconds * 12), m_reach(reach) {}
  // Stopped midway, it would leave the last offset on the node. After a full run m_shaken is
  // empty, as the factor 1 - share has already brought the offset to 0.
  void stop() override {
    Interval::stop();
    if (const Weak<Node> node = std::exchange(m_shaken, nullptr)) node->setDrawOffset({});
  }

 protected:
  void progress(Node& node, float share) override {
    const double swing = std::sin(share * m_swings * 2 * std::numbers::pi);
    node.setDrawOffset(m_reach * (static_cast<float>(swing) * (1 - share)));
    m_shaken = share < 1 ? &node : nullptr;
  }

 private:
  double m_swings;
  Vec2 m_reach;
  Weak<Node> m_shaken;
};

class ScaleTo : public Interval {
 public:
  ScaleTo(double seconds, Vec2 target) : Interval(seconds), m_target(target) {}

 protected:
  void begin(Node& node) override { m_from = {node.scaleX(), node.scaleY()}; }
  void progress(Node& node, float share) override {
    const Vec2 scale = m_from + (m_target - m_from) * share;
    node.setScale(scale.x, scale.y);
  }

 private:
  Vec2 m_from, m_target;
};

class FadeTo : public Interval {
 public:
  FadeTo(double seconds, int opacity) : Interval(seconds), m_target(opacity) {}

 protected:
  void begin(Node& node) override { m_from = node.opacity(); }
  void progress(Node& node, float share) override {
    node.setOpacity(m_from + static_cast<int>(std::lround((m_target - m_from) * share)));
  }

 private:
  int m_from = 0, m_target;
};

class RotateBy : public Interval {
 public:
  RotateBy(double seconds, float degrees) : Interval(seconds), m_degrees(degrees) {}

 protected:
  // Works from the angles noted here, so unlike a Path it writes over whatever else turns the node
  // meanwhile.
  void begin(Node& node) override {
    m_fromX = node.rotationX();
    m_fromY = node.rotationY();
  }
  void progress(Node& node, float share) override {
    node.setRotation(m_fromX + m_degrees * share, m_fromY + m_degrees * share);
  }

 private:
  float m_degrees, m_fromX = 0, m_fromY = 0;
};

class Custom : public Interval {
 public:
  Custom(double seconds, std::function<void(Node&, float)> function)
      : Interval(seconds), m_function(std::move(function)) {}

 protected:
  void progress(Node& node, float share) override {
    if (m_function) guarded([&] { m_function(node, share); });
  }

 private:
  std::function<void(Node&, float)> m_function;
};

class Call : public Action {
 public:
  explicit Call(std::function<void(Node&)> function) : m_function(std::move(function)) {}
  void start(Node&) override {}
  // Takes no time, so the whole delta goes on to what follows; Repeat knows such an action by
  // this.
  std::optional<double> step(Node& node, double delta) override {
    guarded([&] { m_function(node); });
    return delta;
  }

 private:
  std::function<void(Node&)> m_function;
};

class Group : public Action {
 public:
  explicit Group(std::vector<ActionRef> parts) : m_parts(std::move(parts)) {}
  // Parts may have something to put back, as Shake does.
  void stop() override {
    Action::stop();
    for (const ActionRef& part : m_parts) part->stop();
  }
  // Nested groups ask their own flag in halted(), so it has to reach each part.
  void setPaused(bool paused) override {
    Action::setPaused(paused);
    for (const ActionRef& part : m_parts) part->setPaused(paused);
  }

 protected:
  std::vector<ActionRef> m_parts;
};

class Sequence : public Group {
 public:
  using Group::Group;

  // Begins the first part alone. The others begin in step when their turn comes, and so read the
  // node as the part before left it.
  void start(Node& node) override {
    m_current = 0;
    m_begun = true;
    if (!m_parts.empty()) m_parts.front()->start(node);
  }

  std::optional<double> step(Node& node, double delta) override {
    while (m_current < m_parts.size()) {
      // A call in the part before may have paused the sequence or taken the node off stage. The
      // next part then begins once it goes on, and the rest of this delta is dropped.
      if (halted(node)) return {};
      if (!std::exchange(m_begun, true)) m_parts[m_current]->start(node);
      const std::optional<double> left = m_parts[m_current]->step(node, delta);
      if (!left || stopped()) return {};
      delta = *left;
      ++m_current;
      m_begun = false;
    }
    return delta;
  }

 private:
  size_t m_current = 0;
  bool m_begun = false;
};

class Together : public Group {
 public:
  using Group::Group;

  void start(Node& node) override {
    m_running = m_parts;
    for (const ActionRef& part : m_parts) part->start(node);
  }

  // Parts that have ended leave m_running; after a halt the others are kept without being stepped.
  // When the last ones end, the smallest rest counts: 0.01 and 0.004 left over give 0.004.
  std::optional<double> step(Node& node, double delta) override {
    double least = delta;
    std::vector<ActionRef> running;
    for (const ActionRef& part : m_running) {
      const std::optional<double> left = halted(node) ? std::nullopt : part->step(node, delta);
      if (stopped()) return {};
      if (left) {
        least = std::min(least, *left);
      } else {
        running.push_back(part);
      }
    }
    m_running = std::move(running);
    if (!m_running.empty()) return {};
    return least;
  }

 private:
  std::vector<ActionRef> m_running;
};

class Repeat : public Group {
 public:
  static constexpr int kForever = -1;
  Repeat(ActionRef inner, int times) : Group({std::move(inner)}), m_times(times) {}

  void start(Node& node) override {
    m_done = 0;
    m_parts.front()->start(node);
  }

  // Three times 0.01 s with a delta of 0.025: the first run leaves 0.015, the second 0.005, and
  // the third begins with that. For kForever m_done stays at 0 and so does not meet -1.
  std::optional<double> step(Node& node, double delta) override {
    while (m_done != m_times) {
      const std::optional<double> left = m_parts.front()->step(node, delta);
      if (!left || stopped()) return {};
      if (m_times != kForever) ++m_done;
      if (m_done == m_times) return left;
      m_parts.front()->start(node);
      // An inner action that takes no time at all runs once a frame.
      if (*left >= delta || halted(node)) return {};
      delta = *left;
    }
    return delta;
  }

 private:
  int m_times, m_done = 0;
};

}  // namespace

bool Action::halted(const Node& node) const { return m_stopped || m_paused || !node.onStage(); }

namespace action {

ActionRef moveBy(double seconds, Vec2 offset) {
  return make<Path>(seconds, [offset](Vec2 from, float share) { return from + offset * share; });
}

ActionRef moveTo(double seconds, Vec2 target) {
  return make<Path>(seconds, [target](Vec2 from, float share) {
    // std::lerp yields the target exactly at share 1, which adding a scaled difference may miss by
    // rounding.
    return Vec2{std::lerp(from.x, target.x, share), std::lerp(from.y, target.y, share)};
  });
}

ActionRef bezierBy(double seconds, Vec2 control1, Vec2 control2, Vec2 end) {
  return make<Path>(seconds, [=](Vec2 from, float t) {
    const float u = 1 - t;
    return from + control1 * (3 * u * u * t) + control2 * (3 * u * t * t) + end * (t * t * t);
  });
}

ActionRef jumpBy(double seconds, Vec2 offset, float height, int jumps) {
  return make<Path>(seconds, [=](Vec2 from, float share) {
    // The share of the current jump; 4 * part * (1 - part) peaks at 1 halfway through it. With 2
    // jumps, share 0.25 is the top of the first, and at share 1 `part` is 0 again, so the node
    // lands.
    const float part = std::fmod(share * static_cast<float>(jumps), 1.f);
    return from + offset * share + Vec2{0, height * 4 * part * (1 - part)};
  });
}

ActionRef scaleTo(double seconds, float scaleX, float scaleY) {
  return make<ScaleTo>(seconds, Vec2{scaleX, scaleY});
}
ActionRef scaleTo(double seconds, float scale) { return scaleTo(seconds, scale, scale); }
ActionRef fadeTo(double seconds, int opacity) { return make<FadeTo>(seconds, opacity); }
ActionRef fadeIn(double seconds) { return fadeTo(seconds, 255); }
ActionRef fadeOut(double seconds) { return fadeTo(seconds, 0); }
ActionRef rotateBy(double seconds, float degrees) { return make<RotateBy>(seconds, degrees); }

ActionRef delay(double seconds) { return make<Custom>(seconds, nullptr); }
ActionRef call(std::function<void()> function) {
  return make<Call>([function = std::move(function)](Node&) { function(); });
}
ActionRef removeSelf() {
  return make<Call>([](Node& node) { node.removeFromParent(); });
}
ActionRef custom(double seconds, std::function<void(Node&, float)> function) {
  return make<Custom>(seconds, std::move(function));
}

ActionRef shake(double seconds, Vec2 reach) { return make<Shake>(seconds, reach); }

ActionRef sequence(std::vector<ActionRef> steps) { return make<Sequence>(std::move(steps)); }
ActionRef together(std::vector<ActionRef> parts) { return make<Together>(std::move(parts)); }
ActionRef repeat(ActionRef inner, int times) { return make<Repeat>(std::move(inner), times); }
ActionRef repeatForever(ActionRef inner) { return repeat(std::move(inner), Repeat::kForever); }

}  // namespace action
}  // namespace plorx
