#pragma once

#include <string>
#include <string_view>

#include "engine/art/LetterSheet.h"
#include "engine/scene/Node.h"

namespace plorx {

// Shows text from a bitmap font. A new text costs nothing but its quads.
class BitmapLabel : public Node {
 public:
  // A font file (.fnt) that is missing is drawn in letters of the theme.
  BitmapLabel(std::string_view fontFile, std::string_view text);

  const std::string& text() const { return m_text; }
  void setText(std::string_view text);
  std::string shownText() const override { return m_text; }

 protected:
  bool hasPicture() const override { return !m_text.empty(); }
  void draw(Canvas& canvas) override;
  Ref<Node> newOfSameKind() const override { return make<BitmapLabel>(m_font, ""); }
  void copyLooks(const Node& from) override;

 private:
  std::string m_font, m_text;
  Ref<LetterSheet> m_letters;
};

}  // namespace plorx
