#pragma once

#include <string>

#include "engine/art/PaintedText.h"
#include "engine/scene/Node.h"

namespace plorx {

// Shows text and nothing more. Its size is that of the text.
class Label : public Node {
 public:
  // In the theme's font, size and colour.
  explicit Label(std::string text = "");
  Label(std::string text, TextStyle style);

  const std::string& text() const { return m_painted.text(); }
  void setText(std::string text);
  std::string shownText() const override { return text(); }
  const TextStyle& style() const { return m_painted.style(); }
  void setStyle(TextStyle style);
  // Of the letters; an outline keeps its own.
  Color color() const override { return style().color; }
  void setColor(Color color) override;

 protected:
  void draw(Canvas& canvas) override { m_painted.draw(canvas, {0, contentSize().height}); }
  bool hasPicture() const override { return !text().empty(); }
  Ref<Node> newOfSameKind() const override { return make<Label>("", style()); }
  void copyLooks(const Node& from) override;

 private:
  void show(PaintedText text);

  PaintedText m_painted;
};

}  // namespace plorx
