/*
 * Installs one touch listener that decides for each touch whether to swallow it, by comparing
 * whether the point lies in the rectangle with the side to be held back, and passes its events to
 * the callback.
 */
#include "ui/MaskLayer.h"

#include "engine/draw/Canvas.h"

namespace plorx {

MaskLayer::MaskLayer(const Rect& rect) : m_rect(rect) {
  m_listener->takes = [this](Vec2 at) { return this->rect().contains(at) == m_swallowsInside; };
  m_listener->onBegan = [this](Touch& touch) {
    m_listener->swallow = m_listener->takes(touch.at());
    tell(touch, Widget::TouchEvent::Began);
    // True even for a touch that is let through, so that its moves and its end are heard too.
    return true;
  };
  m_listener->onMoved = [this](Touch& touch) { tell(touch, Widget::TouchEvent::Moved); };
  m_listener->onEnded = [this](Touch& touch) { tell(touch, Widget::TouchEvent::Ended); };
  addTouchListener(m_listener);
}

Ref<MaskLayer> MaskLayer::around(const Node& node) {
  Ref<MaskLayer> mask = make<MaskLayer>(Rect{});
  mask->m_around = &node;
  return mask;
}

Rect MaskLayer::rect() const { return m_around ? m_around->worldBox() : m_rect; }

void MaskLayer::tell(Touch& touch, Widget::TouchEvent event) {
  // A copy, since the callback may replace itself while it runs.
  const TouchCallback callback = m_callback;
  if (visible() && callback) callback(touch, event);
}

void MaskLayer::draw(Canvas& canvas) {
  canvas.fillRect(toWorld().inverse().apply(rect()), *m_fill);
}

}  // namespace plorx
