#pragma once

#include <string>

#include "engine/Node.h"
#include "engine/Render.h"

namespace plorx {

class Texture;

// Shows text. Its size is that of the text.
class Label : public Node {
 public:
  // In the theme's font, size and colour.
  explicit Label(std::string text = "");
  Label(std::string text, TextStyle style);

  const std::string& text() const { return m_text; }
  void setText(std::string text);
  std::string shownText() const override { return m_text; }
  const TextStyle& style() const { return m_style; }
  void setStyle(TextStyle style);
  // Of the letters; an outline keeps its own.
  Color color() const override { return m_style.color; }
  void setColor(Color color) override;

 protected:
  void draw(Canvas& canvas) override;
  bool hasPicture() const override { return !m_text.empty(); }
  Ref<Node> newOfSameKind() const override { return make<Label>(); }
  void copyLooks(const Node& from) override;

 private:
  void measure();

  std::string m_text;
  TextStyle m_style;
  Ref<Texture> m_texture;
};

}  // namespace plorx
