#pragma once

#include <string>

#include "engine/art/PaintedText.h"
#include "engine/controls/Widget.h"

namespace plorx {

// Shows text. It is as large as its letters until it gets an area: then it wraps, stands in it as
// told, and is set smaller rather than cut off.
class Text : public Widget {
 public:
  // In the theme's font, size and colour.
  explicit Text(std::string text = "");
  Text(std::string text, TextStyle style, Size area = {}, Vec2 align = {0.5f, 0.5f});
  // The same text as one that was made before: it is not measured again.
  Text(PaintedText measured, TextStyle style, Size area, Vec2 align);
  const PaintedText& measured() const { return m_painted; }

  const std::string& text() const { return m_painted.text(); }
  void setText(std::string text);
  std::string shownText() const override { return text(); }
  const TextStyle& style() const { return m_style; }
  void setStyle(TextStyle style);
  void setFontSize(float size);
  void setOutline(Color color, float width);
  // Of the letters; an outline keeps its own.
  Color color() const override { return m_style.color; }
  void setColor(Color color) override;

  // A height of 0 follows the text.
  void setContentSize(Size area) override;
  // Where the text stands in its area, as shares: {0, 1} is the upper left corner.
  Vec2 align() const { return m_align; }
  Size area() const { return m_area; }

 protected:
  Ref<Node> newOfSameKind() const override { return make<Text>(); }
  void copyLooks(const Node& from) override;
  bool hasPicture() const override { return !text().empty() || Widget::hasPicture(); }
  void draw(Canvas& canvas) override;

 private:
  void arrange(std::string text);
  void takeSize();

  PaintedText m_painted;
  TextStyle m_style;
  Size m_area;
  Vec2 m_align{0.5f, 0.5f};
};

}  // namespace plorx
