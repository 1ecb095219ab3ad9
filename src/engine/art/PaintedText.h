#pragma once

#include <string>

#include "engine/base/Ref.h"
#include "engine/draw/Render.h"

namespace plorx {

class Canvas;
class Texture;

// Letters in one style: measured at once, painted when they are first drawn.
class PaintedText {
 public:
  PaintedText();
  PaintedText(std::string text, TextStyle style);
  PaintedText(const PaintedText&);
  PaintedText(PaintedText&&) noexcept;
  PaintedText& operator=(const PaintedText&);
  PaintedText& operator=(PaintedText&&) noexcept;
  ~PaintedText();

  const std::string& text() const { return m_text; }
  const TextStyle& style() const { return m_style; }
  Size size() const { return m_size; }
  void draw(Canvas& canvas, Vec2 upperLeft);

 private:
  std::string m_text;
  TextStyle m_style;
  Size m_size;
  Ref<Texture> m_texture;
};

}  // namespace plorx
