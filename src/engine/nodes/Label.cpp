/*
 * Shows a text painted in a style. A new text or style makes a new PaintedText, and show() takes
 * it over together with its size. The setters compare first, so that setting what is already there
 * paints nothing.
 */
#include "engine/nodes/Label.h"

#include "engine/art/Art.h"

namespace plorx {

Label::Label(std::string text) : Label(std::move(text), Art::get().theme().text()) {}

Label::Label(std::string text, TextStyle style) {
  setAnchor({0.5f, 0.5f});
  show(PaintedText(std::move(text), std::move(style)));
}

void Label::show(PaintedText text) {
  m_painted = std::move(text);
  setContentSize(m_painted.size());
}

void Label::setText(std::string text) {
  if (text != this->text()) show(PaintedText(std::move(text), style()));
}

void Label::setStyle(TextStyle style) {
  if (style != this->style()) show(PaintedText(text(), std::move(style)));
}

void Label::setColor(Color color) {
  TextStyle changed = style();
  // Goes through setStyle() for its comparison, so the same colour again changes nothing.
  changed.color = color;
  setStyle(std::move(changed));
}

void Label::copyLooks(const Node& from) {
  Node::copyLooks(from);
  m_painted = static_cast<const Label&>(from).m_painted;
}

}  // namespace plorx
