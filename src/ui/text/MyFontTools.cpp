/*
 * Makes labels from the theme's text style and places nodes along the edges of their parent. The
 * makers set size, anchor and position and leave adding to the caller, except
 * getTTFForLinkUpParent(), which adds the label itself.
 */
#include "ui/text/MyFontTools.h"

#include "engine/art/Art.h"
#include "engine/controls/Text.h"
#include "engine/nodes/BitmapLabel.h"

namespace plorx {

Ref<Label> MyFontTools::getTTF(std::string text, Vec2 position, float size, Vec2 anchor) {
  TextStyle style = Art::get().theme().text();
  style.size = size;
  auto label = make<Label>(std::move(text), std::move(style));
  label->setAnchor(anchor);
  label->setPosition(position);
  return label;
}

Ref<Text> MyFontTools::getTTFForDimensions(std::string text, Vec2 position, Size box, float align,
                                           float size, Vec2 anchor) {
  TextStyle style = Art::get().theme().text();
  style.size = size;
  auto label = make<Text>(std::move(text), std::move(style), box, Vec2{align, 1});
  label->setAnchor(anchor);
  label->setPosition(position);
  return label;
}

Ref<BitmapLabel> MyFontTools::getBM(std::string_view text, std::string_view fontFile, Vec2 position,
                                    Vec2 anchor) {
  auto label = make<BitmapLabel>(fontFile, text);
  label->setAnchor(anchor);
  label->setPosition(position);
  return label;
}

Ref<Label> MyFontTools::getTTFForLinkUpParent(Label& parent, std::string text, LinkUp side,
                                              Vec2 offset) {
  Ref<Label> label = getTTF(std::move(text), {}, parent.style().size, parent.anchor());
  TextStyle style = label->style();
  // getTTF() starts from the theme's font, so the parent's font has to be put in afterwards, and
  // before the width is measured below.
  style.font = parent.style().font;
  label->setStyle(std::move(style));
  if (side == LinkUp_Rigth) {
    const Rect beside = parent.getBoundingBox();
    const Vec2 anchor = label->anchor();
    // Puts the label's left edge at the parent's right one. With a parent 100 wide and 20 high, a
    // label 40 wide, anchors of 0.5 and an offset of {5, 0}, x is 5 + 100 + 20 = 125 and y is 10.
    label->setPosition(offset + Vec2{beside.width + label->contentSize().width * anchor.x,
                                     beside.height * anchor.y});
  }
  parent.addChild(label, 1);
  return label;
}

void MyFontTools::place(Node& node, Vec2 edge, Vec2 offset) {
  node.setAnchor(edge);
  if (!node.parent()) return;
  const Size room = node.parent()->contentSize();
  // The anchor is the same share of the node as `edge` is of the parent, so the two edges meet:
  // {1, 0.5} in a parent 200 wide puts the node's right edge at x 200.
  node.setPosition(Vec2{room.width * edge.x, room.height * edge.y} + offset);
}

}  // namespace plorx
