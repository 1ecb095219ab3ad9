/*
 * Lays out a text for its area and draws it from the finished PaintedText. A change of text, style
 * or area ends in arrange, which wraps and shrinks the letters and then lets takeSize fit the node
 * to them. m_style keeps the size that was asked for; a smaller one chosen for the area lives only
 * in m_painted.
 */
#include "engine/controls/Text.h"

#include "engine/art/Art.h"

namespace plorx {
namespace {

constexpr float kSmallestFont = 12;

}  // namespace

Text::Text(std::string text) : Text(std::move(text), Art::get().theme().text()) {}

Text::Text(std::string text, TextStyle style, Size area, Vec2 align)
    : Text(PaintedText(), std::move(style), area, align) {
  arrange(std::move(text));
}

Text::Text(PaintedText measured, TextStyle style, Size area, Vec2 align)
    : m_painted(std::move(measured)), m_style(std::move(style)), m_area(area), m_align(align) {
  setAnchor({0.5f, 0.5f});
  // The base's method, as the override would arrange the text and so measure again what came in
  // measured.
  if (area != Size{}) Widget::setContentSize(area);
  takeSize();
}

void Text::setText(std::string text) {
  if (text != this->text()) arrange(std::move(text));
}

void Text::setStyle(TextStyle style) {
  m_style = std::move(style);
  arrange(text());
}

void Text::setFontSize(float size) {
  m_style.size = size;
  arrange(text());
}

void Text::setOutline(Color color, float width) {
  m_style.stroke = color;
  m_style.strokeWidth = width;
  arrange(text());
}

void Text::setColor(Color color) {
  if (color == m_style.color) return;
  m_style.color = color;
  arrange(text());
}

void Text::setContentSize(Size area) {
  Widget::setContentSize(area);
  m_area = area;
  arrange(text());
}

void Text::arrange(std::string text) {
  TextStyle style = m_style;
  style.align = m_align.x < 0.5f   ? TextStyle::Align::Left
                : m_align.x > 0.5f ? TextStyle::Align::Right
                                   : TextStyle::Align::Center;
  if (m_area.width > 0) style.wrapWidth = m_area.width;
  m_painted = PaintedText(std::move(text), style);
  const auto tooLarge = [this] {
    return m_area.height > 0 && (m_painted.size().height > m_area.height ||
                                 (m_area.width > 0 && m_painted.size().width > m_area.width));
  };
  // Goes down in steps of 1 and ends exactly at the smallest size: 14.5, 13.5, 12.5, 12. A style
  // that is already smaller stays as it is, and at 12 the text may still be too large.
  while (tooLarge() && style.size > kSmallestFont) {
    style.size = std::max(kSmallestFont, style.size - 1);
    m_painted = PaintedText(m_painted.text(), style);
  }
  takeSize();
}

void Text::takeSize() {
  if (m_area == Size{}) {
    // Past the override here too: it would take the letters' size for a fixed area and call
    // arrange again.
    Node::setContentSize(m_painted.size());
  } else if (m_area.height == 0) {
    Node::setContentSize({m_area.width, m_painted.size().height});
  }
}

void Text::draw(Canvas& canvas) {
  Widget::draw(canvas);
  const Size area = contentSize(), letters = m_painted.size();
  // The height is that of the letters' upper edge: 20 high in an area of 100, they start at 100
  // for an align of 1, at 60 for 0.5 and at 20 for 0.
  m_painted.draw(canvas, {(area.width - letters.width) * m_align.x,
                          letters.height + (area.height - letters.height) * m_align.y});
}

void Text::copyLooks(const Node& from) {
  Widget::copyLooks(from);
  const auto& text = static_cast<const Text&>(from);
  m_painted = text.m_painted;
  m_style = text.m_style;
  m_area = text.m_area;
  m_align = text.m_align;
}

}  // namespace plorx
