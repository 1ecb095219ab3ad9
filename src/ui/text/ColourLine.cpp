#include "ui/text/ColourLine.h"

#include <algorithm>

#include "engine/controls/Text.h"
#include "ui/text/RichLabel.h"

namespace plorx {

Node& writeColourLine(Text& holder, std::span<const ColourText> pieces) {
  constexpr const char* kName = "colour line";
  if (Node* old = holder.getChildByName(kName)) old->removeFromParent();
  std::vector<RichRun> runs;
  for (const ColourText& piece : pieces) {
    if (piece.info.empty()) continue;  // would begin a new row
    TextStyle style = holder.style();
    style.color = piece.color;
    runs.push_back({piece.info, std::move(style)});
  }
  const Size room = holder.contentSize();
  // Where there is room for a single row, a long name makes it smaller, as in any text.
  const bool single = room.width > 0 && holder.area().height > 0 &&
                      holder.area().height < 2 * holder.style().lineHeight();
  auto line = make<RichLabel>(runs, single ? 0 : room.width, true);
  if (single) line->setScale(std::min(1.f, room.width / line->contentSize().width));
  line->setName(kName);
  line->setAnchor({0.5f, 0.5f});
  line->setPosition(room.width / 2, room.height / 2);
  holder.addChild(line);
  return *line;
}

}  // namespace plorx
