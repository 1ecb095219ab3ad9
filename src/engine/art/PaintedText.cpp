#include "engine/art/PaintedText.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Director.h"

namespace plorx {

PaintedText::PaintedText() = default;
PaintedText::PaintedText(const PaintedText&) = default;
PaintedText::PaintedText(PaintedText&&) noexcept = default;
PaintedText& PaintedText::operator=(const PaintedText&) = default;
PaintedText& PaintedText::operator=(PaintedText&&) noexcept = default;
PaintedText::~PaintedText() = default;

PaintedText::PaintedText(std::string text, TextStyle style)
    : m_text(std::move(text)), m_style(std::move(style)) {
  if (!m_text.empty()) m_size = Director::get().fonts().measure(m_text, m_style);
}

void PaintedText::draw(Canvas& canvas, Vec2 upperLeft) {
  if (m_text.empty()) return;
  if (!m_texture) {
    m_texture = make<Texture>(m_text, m_size, [text = m_text, style = m_style](float scale) {
      return Director::get().fonts().paint(text, style, scale);
    });
  }
  // The outline stands outside the text's size.
  const float border =
      static_cast<float>(m_style.border(canvas.pixelsPerPoint())) / canvas.pixelsPerPoint();
  canvas.drawSharp(*m_texture, upperLeft + Vec2{-border, border});
}

}  // namespace plorx
