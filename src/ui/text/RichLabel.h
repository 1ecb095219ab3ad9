#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/draw/Render.h"
#include "engine/scene/Node.h"

namespace plorx {

// A piece of text in one look, or a new line.
struct RichRun {
  std::string text;
  TextStyle style;
  bool newLine = false;
};

// Shows runs of different looks one after the other, in rows.
class RichLabel : public Node {
 public:
  // A row ends at `lineWidth`; 0 never wraps. Centred rows stand about the middle of the widest.
  explicit RichLabel(std::span<const RichRun> runs, float lineWidth = 0, bool centred = false);

  // All that is shown, without line breaks.
  const std::string& plainText() const { return m_plainText; }

 private:
  struct Pen;
  std::string m_plainText;
};

}  // namespace plorx
