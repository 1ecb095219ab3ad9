#pragma once

#include <string_view>

#include "ui/text/RichLabel.h"

namespace plorx {

// Reads the markup of the tables, servers and templates:
//
//   <color=FFFF00,size=22,content=TEXT,stroke_color=000000,stroke_size=2><br>
//
// Names and other text from outside go in through markupText().
class RichLabelHelper {
 public:
  static Ref<RichLabel> createRichLabelByString(std::string_view markup, float lineWidth = 0);
  // The same text without its markup, for a plain label.
  static std::string plainText(std::string_view markup);
  static std::vector<RichRun> parse(std::string_view markup);
  // Of one segment; "" without the key.
  static std::string_view getValueByFormat(std::string_view segment, std::string_view key);
};

}  // namespace plorx
