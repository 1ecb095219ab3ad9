#include "ui/text/RichLabel.h"

#include <algorithm>

#include "engine/base/Utf8.h"
#include "engine/draw/TextWrap.h"
#include "engine/nodes/Label.h"
#include "engine/scene/Director.h"

namespace plorx {

// All rows are as high as the highest run so far, which a row change counts only as far as it is
// known: texts of the tables are written for that.
struct RichLabel::Pen {
  float x = 0, dropped = 0, height = 0, width = 0;
  std::vector<Ref<Label>> labels;

  void newLine() {
    x = 0;
    dropped += height;
  }
  // In pieces, since a graphics card refuses a picture that is too wide.
  void put(const std::string& text, const TextStyle& style) {
    const auto most = static_cast<size_t>(std::max(1.f, kWorldSize.width / style.size));
    const std::u32string letters = decodeUtf8(text);
    std::u32string_view rest = letters;
    for (; rest.size() > most; rest.remove_prefix(most)) {
      putPiece(encodeUtf8(rest.substr(0, most)), style);
    }
    putPiece(encodeUtf8(rest), style);
  }
  void putPiece(std::string text, const TextStyle& style) {
    auto label = make<Label>(std::move(text), style);
    label->setAnchor({0, 0});
    label->setPosition(x, 0);
    x += label->contentSize().width;
    height = std::max(height, label->contentSize().height);
    width = std::max(width, x);
    labels.push_back(std::move(label));
  }
  // Fills the rest of the row, then the next ones. One wide letter stands for what the row holds.
  void wrap(const std::string& text, const TextStyle& style, float lineWidth) {
    constexpr char32_t kSoFar = 0xFDD0;  // no text has it
    const auto advance = [&, soFar = x](char32_t letter) {
      if (letter == kSoFar) return soFar;
      return Director::get().fonts().measure(encodeUtf8({&letter, 1}), style).width;
    };
    auto rows = wrapText(encodeUtf8({&kSoFar, 1}) + text, lineWidth, advance);
    rows.front().letters.erase(0, 1);
    for (size_t i = 0; i < rows.size(); ++i) {
      if (i > 0 && x > 0) newLine();
      if (!rows[i].letters.empty()) put(encodeUtf8(rows[i].letters), style);
    }
  }
};

RichLabel::RichLabel(std::span<const RichRun> runs, float lineWidth, bool centred) {
  Pen pen;
  for (const RichRun& run : runs) {
    if (run.newLine) {
      pen.newLine();
      continue;
    }
    m_plainText += run.text;
    const float width = Director::get().fonts().measure(run.text, run.style).width;
    if (lineWidth > 0 && pen.x + width > lineWidth) {
      pen.wrap(run.text, run.style, lineWidth);
    } else {
      pen.put(run.text, run.style);
    }
  }

  float y = pen.dropped;
  for (auto row = pen.labels.begin(); row != pen.labels.end();) {
    const auto next = std::find_if(row + 1, pen.labels.end(),
                                   [](const auto& label) { return label->position().x == 0; });
    const float end = (*(next - 1))->position().x + (*(next - 1))->contentSize().width;
    const float shift = centred ? (pen.width - end) / 2 : 0;
    for (; row != next; ++row) {
      (*row)->setPosition((*row)->position().x + shift, y);
      addChild(*row);
    }
    y -= pen.height;
  }
  setContentSize({pen.width, pen.dropped + pen.height});
}

}  // namespace plorx
