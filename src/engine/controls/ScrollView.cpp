#include "engine/controls/ScrollView.h"

#include "engine/base/Guard.h"
#include "engine/scene/Director.h"

namespace plorx {

namespace {

constexpr float kFriction = 3;      // of a coasting content, a second
constexpr float kSpring = 14;       // pulls back from beyond an end
constexpr float kPullShare = 0.4f;  // of the finger's way, beyond an end
constexpr float kRestSpeed = 12;    // points a second, no longer seen
constexpr float kCatchSpeed = 100;
constexpr float kArrival = kCatchSpeed / kFriction;  // so far a coasting content still goes then
constexpr float kRestDistance = 0.3f;

// One axis of a free content: it coasts between its ends and is pulled to the target, or back from
// beyond an end, without swinging. True while it moves.
bool glide(float& at, float& velocity, float low, float high, std::optional<float> target,
           float seconds) {
  if (!target && at >= low && at <= high) {
    at += velocity * seconds;
    velocity *= std::exp(-kFriction * seconds);
    if (std::abs(velocity) > kRestSpeed) return true;
    velocity = 0;
    return at < low || at > high;
  }
  const float goal = target ? *target : std::clamp(at, low, high);
  const float away = at - goal, pull = velocity + kSpring * away;
  const float fade = std::exp(-kSpring * seconds);
  at = goal + (away + pull * seconds) * fade;
  velocity = (velocity - kSpring * pull * seconds) * fade;
  if (std::abs(at - goal) > kRestDistance || std::abs(velocity) > kRestSpeed) return true;
  at = goal;
  velocity = 0;
  return false;
}

// A finger trembles; one that rests before it lets go does not flick.
Vec2 smoothed(Vec2 velocity, Vec2 way, float seconds) {
  return velocity * 0.4f + way * (0.6f / seconds);
}

Vec2 clamped(Vec2 p, Vec2 low, Vec2 high) {
  return {std::clamp(p.x, low.x, high.x), std::clamp(p.y, low.y, high.y)};
}

}  // namespace

ScrollView::ScrollView() : m_inner(make<Node>()) {
  m_inner->setName("inner");
  addChild(m_inner);
  setClipping(true);
  setTouches(Touches::On);
  m_listener = touchListeners().front();
  m_listener->fromInside = true;
  m_listener->onWheel = [this](Vec2 by) { return turnWheel(by); };
}

void ScrollView::setInnerSize(Size size) {
  const Size view = contentSize();
  const float fromTop = offset().y + m_inner->contentSize().height - view.height;
  m_inner->setContentSize({std::max(size.width, view.width), std::max(size.height, view.height)});
  shiftTo({offset().x, minOffset().y + fromTop});
}

void ScrollView::setContentSize(Size size) {
  // The content hangs from the top edge, which moves.
  m_inner->setPosition(offset() + Vec2{0, size.height - contentSize().height});
  Widget::setContentSize(size);
  setInnerSize(m_inner->contentSize());
}

Vec2 ScrollView::minOffset() const {
  const Size view = contentSize(), inner = m_inner->contentSize();
  return {view.width - inner.width, view.height - inner.height};
}

void ScrollView::setOffset(Vec2 offset) {
  m_velocity = {};
  m_target.reset();
  move(clamped(offset, minOffset(), maxOffset()));
  m_lastOffset = this->offset();
}

void ScrollView::shiftTo(Vec2 offset) {
  const Vec2 low = minOffset(), high = maxOffset(), to = clamped(offset, low, high);
  if (to != offset) return setOffset(to);
  const Vec2 by = to - this->offset();
  if (m_target) m_target = clamped(*m_target + by, low, high);
  m_lastOffset = m_lastOffset + by;  // the finger has not done that
  move(to);
}

void ScrollView::scrollToOffset(Vec2 offset) {
  m_target = clamped(offset, minOffset(), maxOffset());
  m_motion = Motion::Free;
  scheduleUpdate();
}

void ScrollView::move(Vec2 offset) {
  if (offset == m_inner->position()) return;
  m_inner->setPosition(offset);
  scrolled();
  callBack(m_onScroll);
}

void ScrollView::onExit() {
  Widget::onExit();
  m_motion = Motion::None;
  if (m_target) setOffset(*m_target);
}

void ScrollView::touched(TouchEvent event, Touch& touch) {
  switch (event) {
    case TouchEvent::Began:
      return press(touch);
    case TouchEvent::Moved:
      return drag(touch);
    case TouchEvent::Ended: {
      // A drag is no tap either where everything is in sight.
      const Vec2 way = touch.at() - touch.start();
      const float along = std::abs(m_direction == Direction::Horizontal ? way.x : way.y);
      if (m_motion == Motion::Pressed && along <= kDragDistance) tapped(touch.at(), m_fromInside);
      return endTouch();
    }
    case TouchEvent::Cancelled:
      return endTouch();
  }
}

bool ScrollView::turnWheel(Vec2 by) {
  const Vec2 low = minOffset();
  const bool x = m_direction != Direction::Vertical && low.x < 0 && by.x != 0;
  const bool y = m_direction != Direction::Horizontal && low.y < 0 && by.y != 0;
  if (!x && !y) return false;
  const bool held = m_motion == Motion::Pressed || m_motion == Motion::Dragged;
  if (!held) roll({x ? by.x : 0, y ? by.y : 0});
  return true;
}

void ScrollView::press(Touch& touch) {
  // A finger that stops a moving content does not mean the control that passes under it, unless
  // that has all but come to its place.
  const bool arrives = m_target && offset().distance(*m_target) < kArrival;
  const bool caught = m_motion == Motion::Free && !arrives && m_velocity.length() > kCatchSpeed;
  if (caught) touch.takeOver(*m_listener);
  m_motion = caught ? Motion::Dragged : Motion::Pressed;
  m_fromInside = touch.fromInside();
  m_velocity = {};
  m_lastOffset = offset();
  m_target.reset();
}

void ScrollView::drag(Touch& touch) {
  const Vec2 low = minOffset(), high = maxOffset();
  const bool x = m_direction != Direction::Vertical && low.x < high.x;
  const bool y = m_direction != Direction::Horizontal && low.y < high.y;
  if (m_motion == Motion::Pressed) {
    const Vec2 way = touch.at() - touch.start();
    if (std::max(x ? std::abs(way.x) : 0, y ? std::abs(way.y) : 0) <= kDragDistance) return;
    touch.takeOver(*m_listener);
    m_motion = Motion::Dragged;
    m_lastOffset = offset();
    scheduleUpdate();
  }
  if (m_motion != Motion::Dragged) return;
  const Vec2 by = convertToNodeSpace(touch.at()) - convertToNodeSpace(touch.previous());
  const Vec2 at = offset(), inside = clamped(at, low, high);
  const Vec2 to{x ? at.x + by.x * (at.x == inside.x ? 1 : kPullShare) : at.x,
                y ? at.y + by.y * (at.y == inside.y ? 1 : kPullShare) : at.y};
  move(m_bounce ? to : clamped(to, low, high));
}

void ScrollView::endTouch() {
  if (!onStage()) return;
  const bool dragged = m_motion == Motion::Dragged;
  // In slow frames much of a flick, or all of it, comes with the release.
  if (const double seconds = Director::get().delta(); dragged && seconds > 0) {
    const Vec2 last = smoothed(m_velocity, offset() - m_lastOffset, static_cast<float>(seconds));
    if (last.length() > m_velocity.length()) m_velocity = last;
  }
  m_motion = Motion::Free;
  m_target = landing(dragged ? m_velocity : Vec2{});
  scheduleUpdate();
}

void ScrollView::update(double delta) {
  const auto seconds = static_cast<float>(delta);
  if (seconds <= 0 || m_motion == Motion::Pressed) return;
  if (m_motion == Motion::Dragged) {
    m_velocity = smoothed(m_velocity, offset() - m_lastOffset, seconds);
    m_lastOffset = offset();
    return;
  }
  const Vec2 low = minOffset(), high = maxOffset();
  const auto target = [&](float Vec2::* axis) {
    return m_target ? std::optional(*m_target.*axis) : std::nullopt;
  };
  Vec2 at = offset();
  const bool x = glide(at.x, m_velocity.x, low.x, high.x, target(&Vec2::x), seconds);
  const bool y = glide(at.y, m_velocity.y, low.y, high.y, target(&Vec2::y), seconds);
  if (!x && !y) {
    m_motion = Motion::None;
    m_target.reset();
    unscheduleUpdate();
  }
  const Vec2 to = m_bounce ? at : clamped(at, low, high);
  // It stands still there: the next finger taps.
  if (to.x != at.x) m_velocity.x = 0;
  if (to.y != at.y) m_velocity.y = 0;
  move(to);
}

void ScrollView::copyLooks(const Node& from) {
  Widget::copyLooks(from);
  const auto& view = static_cast<const ScrollView&>(from);
  m_direction = view.m_direction;
  m_bounce = view.m_bounce;
  m_inner->removeFromParent();
  m_inner = view.m_inner->clone();
  addChild(m_inner);
}

}  // namespace plorx
