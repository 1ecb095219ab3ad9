/*
 * Gives a held button its pressed look and, with a zoom set, draws it larger or smaller.
 */
#include "engine/controls/Button.h"

#include "engine/draw/Canvas.h"

namespace plorx {

Button::Button() {
  setAnchor({0.5f, 0.5f});
  setTouches(Touches::On);
}

SkinState Button::look() const { return pressed() ? SkinState::Pressed : Widget::look(); }

void Button::draw(Canvas& canvas) {
  if (pressed() && m_zoom != 0) {
    const float x = contentSize().width / 2, y = contentSize().height / 2;
    // The shift keeps the centre in place: at zoom 0.1 and width 100, x = 50 goes to 55 - 5.
    canvas.moveItem({1 + m_zoom, 0, 0, 1 + m_zoom, -m_zoom * x, -m_zoom * y});
  }
  Widget::draw(canvas);
}

void Button::copyLooks(const Node& from) {
  Widget::copyLooks(from);
  const auto& button = static_cast<const Button&>(from);
  m_zoom = button.m_zoom;
  m_answersEnter = button.m_answersEnter;
}

}  // namespace plorx
