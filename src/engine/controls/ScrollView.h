#pragma once

#include <functional>
#include <optional>

#include "engine/controls/Widget.h"
#include "engine/scene/Touch.h"

namespace plorx {

// A window onto a larger content, which the finger drags. It coasts on after a flick and springs
// back from its ends. A press on a control inside that moves far enough becomes a drag: the control
// gets "cancelled". The mouse's wheel moves it, too.
class ScrollView : public Widget {
 public:
  enum class Direction { Vertical, Horizontal, Both };
  // A finger that moves less far taps.
  static constexpr float kDragDistance = 10;

  ScrollView();

  void setDirection(Direction direction) { m_direction = direction; }
  Direction direction() const { return m_direction; }
  // Whether it can be pulled over its ends.
  void setBounce(bool bounce) { m_bounce = bounce; }

  // What is scrolled: children belong in here.
  Node& inner() const { return *m_inner; }
  // Never smaller than the view. What is seen keeps its distance from the top left; a new view
  // begins there.
  void setInnerSize(Size size);
  void setContentSize(Size size) override;

  // Where the content's lower left corner stands in the view, and how far it goes.
  Vec2 offset() const { return m_inner->position(); }
  Vec2 minOffset() const;
  Vec2 maxOffset() const { return {}; }
  void setOffset(Vec2 offset);
  // The same where the content has changed around what is seen: a finger or a flick goes on.
  void shiftTo(Vec2 offset);
  // Glides there. Stays within the limits.
  void scrollToOffset(Vec2 offset);
  void jumpToTop() { setOffset({0, minOffset().y}); }
  void jumpToBottom() { setOffset({minOffset().x, 0}); }
  bool moving() const { return m_motion != Motion::None; }

  void setScrollHandler(std::function<void()> handler) { m_onScroll = std::move(handler); }

 protected:
  void onExit() override;
  void update(double delta) override;
  void touched(TouchEvent event, Touch& touch) override;
  Ref<Node> newOfSameKind() const override { return make<ScrollView>(); }
  void copyLooks(const Node& from) override;
  // The wheel asks for another place. The other axis than that of the content is 0.
  virtual void roll(Vec2 by) { scrollToOffset(m_target.value_or(offset()) + by); }
  // The content has moved.
  virtual void scrolled() {}
  // A release that was no drag; `fromInside` when a control in the content took it.
  virtual void tapped(Vec2 /*world*/, bool /*fromInside*/) {}
  // Where the content comes to rest after a release; nothing: it coasts.
  virtual std::optional<Vec2> landing(Vec2 /*velocity*/) { return std::nullopt; }

 private:
  enum class Motion { None, Pressed, Dragged, Free };
  bool turnWheel(Vec2 by);
  void press(Touch& touch);
  void drag(Touch& touch);
  void endTouch();
  void move(Vec2 offset);

  Ref<Node> m_inner;
  Ref<TouchListener> m_listener;
  std::function<void()> m_onScroll;
  Direction m_direction = Direction::Vertical;
  bool m_bounce = true, m_fromInside = false;
  Motion m_motion = Motion::None;
  Vec2 m_velocity, m_lastOffset;
  std::optional<Vec2> m_target;
};

}  // namespace plorx
