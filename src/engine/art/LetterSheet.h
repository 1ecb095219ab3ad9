#pragma once

#include <map>
#include <string_view>

#include "engine/base/Ref.h"
#include "engine/draw/Render.h"
#include "engine/draw/Texture.h"

namespace plorx {

// Letters side by side in one picture: what changes often, such as the numbers of a battle, is put
// together from it and never painted anew.
class LetterSheet : public Counted {
 public:
  struct Letter {
    Rect part;    // of the texture, y from its top
    Vec2 offset;  // of the part's upper left corner from the pen's line, y down
    float advance = 0;
  };

  // From a bitmap font file and its picture. Throws ScriptError for a damaged file.
  LetterSheet(std::string_view font, const std::string& file, Ref<Texture> texture);
  // Painted in this style: figures, signs and Latin letters.
  explicit LetterSheet(const TextStyle& style);

  const Letter* find(char32_t letter) const;
  const Texture& texture() const { return *m_texture; }
  float lineHeight() const { return m_lineHeight; }

 private:
  Ref<Texture> m_texture;
  std::map<char32_t, Letter> m_letters;
  float m_lineHeight = 0;
};

}  // namespace plorx
