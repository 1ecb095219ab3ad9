/*
 * Writes a number as a row of sprites from left to right and gives the container the size of the
 * row.
 */
#include "ui/text/NumberFontTools.h"

#include <algorithm>

#include "engine/nodes/Sprite.h"
#include "runtime/Fill.h"

namespace plorx {

Ref<Node> NumberFontTools::createByFormat(std::string_view format, int64_t value) {
  auto node = make<Node>();
  createForContainerByFormat(*node, format, value);
  return node;
}

void NumberFontTools::createForContainerByFormat(Node& container, std::string_view format,
                                                 int64_t value) {
  Size size;
  // A minus sign goes through the format like a digit, so -12 asks for three pictures.
  for (const char digit : std::to_string(value)) {
    const Ref<Sprite> sprite = Sprite::create(fill(format, std::string(1, digit)));
    // A character without a picture takes no room, and the next one closes up.
    if (!sprite) continue;
    sprite->setAnchor({0, 0.5f});
    // The width so far is the next x: pictures 10 and 12 wide stand at 0 and 10, and the row is 22
    // wide.
    sprite->setPosition(size.width, 0);
    size.width += sprite->contentSize().width;
    size.height = std::max(size.height, sprite->contentSize().height);
    container.addChild(sprite);
  }
  container.setContentSize(size);
}

}  // namespace plorx
