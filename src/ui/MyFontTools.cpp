/*
 * Builds labels in the theme's text style and pins nodes to a side or the middle of their parent.
 * getStrokeTTF starts from getTTF's label and changes only its outline.
 */
#include "ui/MyFontTools.h"

#include "engine/Art.h"

namespace plorx {

Ref<Label> MyFontTools::getTTF(std::string text, Vec2 position, float size, Vec2 anchor) {
  TextStyle style = Art::get().theme().text();
  style.size = size;
  auto label = make<Label>(std::move(text), std::move(style));
  label->setAnchor(anchor);
  label->setPosition(position);
  return label;
}

Ref<Label> MyFontTools::getStrokeTTF(std::string text, Vec2 position, float size, Vec2 anchor) {
  Ref<Label> label = getTTF(std::move(text), position, size, anchor);
  TextStyle style = label->style();
  style.stroke = Color::rgb(0);
  style.strokeWidth = 2;
  label->setStyle(std::move(style));
  return label;
}

void MyFontTools::place(Node& node, Vec2 edge, Vec2 offset) {
  node.setAnchor(edge);
  if (!node.parent()) return;
  const Size room = node.parent()->contentSize();
  // One fraction serves as anchor and as place: edge {0, 0.5} with offset {5, 0} in a parent of
  // 200 by 100 gives (5, 50).
  node.setPosition(Vec2{room.width * edge.x, room.height * edge.y} + offset);
}

}  // namespace plorx
