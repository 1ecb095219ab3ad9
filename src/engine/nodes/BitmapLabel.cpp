/*
 * Shows a line of text, letter by letter, from the sheet of a bitmap font. setText() adds up the
 * advances for the content size, and draw() walks the same letters with a pen, so both have to
 * skip a letter that the sheet lacks.
 */
#include "engine/nodes/BitmapLabel.h"

#include "engine/art/Art.h"
#include "engine/base/Utf8.h"
#include "engine/draw/Canvas.h"

namespace plorx {

BitmapLabel::BitmapLabel(std::string_view fontFile, std::string_view text)
    : m_font(fontFile), m_letters(Art::get().letters(fontFile)) {
  setAnchor({0.5f, 0.5f});
  setText(text);
}

void BitmapLabel::setText(std::string_view text) {
  m_text = text;
  float width = 0;
  for (const char32_t letter : decodeUtf8(text)) {
    if (const LetterSheet::Letter* shape = m_letters->find(letter)) width += shape->advance;
  }
  setContentSize({width, m_letters->lineHeight()});
}

void BitmapLabel::draw(Canvas& canvas) {
  float pen = 0;
  for (const char32_t letter : decodeUtf8(m_text)) {
    const LetterSheet::Letter* shape = m_letters->find(letter);
    if (!shape) continue;
    // The offset counts down from the top of the line: with a height of 40, an offset of 6 and a
    // part 20 high, the letter reaches from 14 to 34.
    const float top = contentSize().height - shape->offset.y;
    canvas.drawTexture(
        m_letters->texture(),
        {pen + shape->offset.x, top - shape->part.height, shape->part.width, shape->part.height},
        shape->part);
    pen += shape->advance;
  }
}

void BitmapLabel::copyLooks(const Node& from) {
  Node::copyLooks(from);
  // The cast needs the other node to be a BitmapLabel, too.
  setText(static_cast<const BitmapLabel&>(from).m_text);
}

}  // namespace plorx
