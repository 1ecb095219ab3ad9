/*
 * Turns raw touches into a pressed state, touch events and clicks. One listener, made when touches
 * are first switched on, leads each touch through begin(), its moves, and end() or a cancel, and
 * all of these report through tell(). The touch mode and the enabled state are stored apart, and
 * the listener is active only when both allow it.
 */
#include "engine/Widget.h"

#include "engine/Touch.h"

namespace plorx {

void Widget::setTouches(Touches touches) {
  m_touches = touches;
  if (!m_listener) {
    if (touches == Touches::Off) return;
    m_listener = make<TouchListener>();
    m_listener->onBegan = [this](Touch& touch) { return begin(touch); };
    m_listener->onMoved = [this](Touch& touch) {
      m_pressed = hits(touch.at());
      tell(TouchEvent::Moved, touch);
    };
    m_listener->onEnded = [this](Touch& touch) { end(touch); };
    m_listener->onCancelled = [this](Touch& touch) {
      m_pressed = false;
      tell(TouchEvent::Cancelled, touch);
    };
    addTouchListener(m_listener);
  }
  m_listener->enabled = touches != Touches::Off && m_enabled;
  m_listener->swallow = touches == Touches::On;
}

void Widget::setEnabled(bool enabled) {
  m_enabled = enabled;
  setTouches(m_touches);
}

bool Widget::begin(Touch& touch) {
  if (!hits(touch.at())) return false;
  // A disabled widget further up blocks the touch too, although this widget's own listener is
  // still enabled.
  for (const Node* node = parent(); node; node = node->parent()) {
    const auto* widget = dynamic_cast<const Widget*>(node);
    if (widget && !widget->m_enabled) return false;
  }
  m_pressed = true;
  tell(TouchEvent::Began, touch);
  return true;
}

void Widget::end(Touch& touch) {
  m_pressed = false;
  // A finger lifted outside the widget ends as a cancel, without a click.
  if (!hits(touch.at())) return tell(TouchEvent::Cancelled, touch);
  tell(TouchEvent::Ended, touch);
  const auto click = m_onClick;  // a handler may set another one
  if (click) click();
}

void Widget::tell(TouchEvent event, Touch& touch) {
  touched(event, touch);
  const TouchHandler handler = m_onTouch;
  if (handler) handler(event, touch);
}

void Widget::copyLooks(const Node& from) {
  Node::copyLooks(from);
  const auto& widget = static_cast<const Widget&>(from);
  m_enabled = widget.m_enabled;
  m_bright = widget.m_bright;
  // Comes after m_enabled is copied, because setTouches() reads it to set the listener.
  setTouches(widget.m_touches);
}

}  // namespace plorx
