/*
 * Turns a finger's place into a whole percentage and paints the bar, its filled part and the knob
 * from that number. Touches and the program both go through setPercent, which keeps m_percent
 * within 0 to 100, but the change handler is called from touched alone.
 */
#include "engine/controls/Slider.h"

#include "engine/art/Art.h"
#include "engine/base/Guard.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Touch.h"

namespace plorx {

Slider::Slider()
    : m_fill(Art::get().theme().findSkin("barfill")), m_knob(Art::get().theme().findSkin("knob")) {
  setAnchor({0.5f, 0.5f});
  setTouches(Touches::On);
}

void Slider::setPercent(int percent) { m_percent = std::clamp(percent, 0, 100); }

void Slider::touched(TouchEvent event, Touch& touch) {
  if (event == TouchEvent::Cancelled) return;
  const int before = m_percent;
  // The knob's middle travels, so half a knob is taken off: at a width of 220 with a knob of 20, a
  // touch at 110 gives 100 of 200, which is 50 percent.
  const float x = convertToNodeSpace(touch.at()).x - knobSize() / 2;
  // The lower bound of 1 keeps a bar no wider than its knob from dividing by zero or a negative
  // path.
  setPercent(static_cast<int>(std::lround(x / std::max(1.f, path()) * 100)));
  if (m_percent != before) callBack(m_onChange, m_percent);
}

float Slider::knobSize() const { return m_knob ? m_knob->size.width : 0; }
float Slider::path() const { return contentSize().width - knobSize(); }

void Slider::draw(Canvas& canvas) {
  SkinPainter& skins = Art::get().skins();
  const float width = contentSize().width, middle = contentSize().height / 2;
  const float x = path() * static_cast<float>(m_percent) / 100;
  const SkinState state = look();
  if (skin()) {
    const float height = skin()->size.height;
    canvas.moveItem({1, 0, 0, 1, 0, middle - height / 2});
    skins.draw(canvas, *skin(), {width, height}, state);
    if (m_fill) {
      // The fill is drawn at full width and cut at the knob's middle, so its shape is not squeezed
      // at low values.
      canvas.clipItem(Rect{0, 0, x + knobSize() / 2, height});
      skins.draw(canvas, *m_fill, {width, height}, state);
      canvas.clipItem({});
    }
  }
  if (!m_knob) return;
  canvas.moveItem({1, 0, 0, 1, x, middle - m_knob->size.height / 2});
  skins.draw(canvas, *m_knob, m_knob->size, pressed() ? SkinState::Pressed : state);
}

void Slider::copyLooks(const Node& from) {
  Widget::copyLooks(from);
  m_percent = static_cast<const Slider&>(from).m_percent;
}

}  // namespace plorx
