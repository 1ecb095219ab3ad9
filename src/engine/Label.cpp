/*
 * Measures text as soon as it or its style changes, but paints it only when drawn. A null texture
 * means that the picture is out of date.
 */
#include "engine/Label.h"

#include "engine/Art.h"
#include "engine/Canvas.h"
#include "engine/Director.h"
#include "engine/Texture.h"

namespace plorx {

Label::Label(std::string text) : Label(std::move(text), Art::get().theme().text()) {}

Label::Label(std::string text, TextStyle style)
    : m_text(std::move(text)), m_style(std::move(style)) {
  setAnchor({0.5f, 0.5f});
  measure();
}

void Label::setText(std::string text) {
  if (text == m_text) return;
  m_text = std::move(text);
  measure();
}

void Label::setStyle(TextStyle style) {
  if (style == m_style) return;
  m_style = std::move(style);
  measure();
}

void Label::setColor(Color color) {
  m_style.color = color;
  // Colour doesn't change the size, so only the picture is dropped.
  m_texture = nullptr;
}

void Label::copyLooks(const Node& from) {
  Node::copyLooks(from);
  const auto& label = static_cast<const Label&>(from);
  m_text = label.m_text;
  m_style = label.m_style;
  // Shared, so a copy needn't paint the same text again.
  m_texture = label.m_texture;
}

void Label::measure() {
  m_texture = nullptr;
  setContentSize(m_text.empty() ? Size{} : Director::get().fonts().measure(m_text, m_style));
}

void Label::draw(Canvas& canvas) {
  if (!m_texture) {
    // Text and style are captured by value, as the texture may outlive this label's present looks.
    m_texture = make<Texture>(m_text, contentSize(), [text = m_text, style = m_style](float scale) {
      return Director::get().fonts().paint(text, style, scale);
    });
  }
  // From pixels to points: 3 pixels at 2 per point are 1.5. The shift puts the letters, not their
  // outline, at the corner.
  const float border =
      static_cast<float>(m_style.border(canvas.pixelsPerPoint())) / canvas.pixelsPerPoint();
  canvas.drawSharp(*m_texture, {-border, contentSize().height + border});
}

}  // namespace plorx
