/*
 * Flips its tick when a touch ends and draws the theme's "tick" skin over the box while it is set.
 */
#include "engine/controls/CheckBox.h"

#include "engine/art/Art.h"
#include "engine/base/Guard.h"
#include "engine/draw/Canvas.h"

namespace plorx {

CheckBox::CheckBox() : m_mark(Art::get().theme().findSkin("tick")) {
  setAnchor({0.5f, 0.5f});
  setTouches(Touches::On);
}

void CheckBox::touched(TouchEvent event, Touch&) {
  if (event != TouchEvent::Ended) return;
  // Changed before the call, so a handler that asks selected() gets the new state.
  m_selected = !m_selected;
  callBack(m_onChange, m_selected);
}

SkinState CheckBox::look() const { return pressed() ? SkinState::Pressed : Widget::look(); }

void CheckBox::draw(Canvas& canvas) {
  Widget::draw(canvas);
  if (m_selected && m_mark) Art::get().skins().draw(canvas, *m_mark, contentSize(), look());
}

void CheckBox::copyLooks(const Node& from) {
  Widget::copyLooks(from);
  m_selected = static_cast<const CheckBox&>(from).m_selected;
}

}  // namespace plorx
