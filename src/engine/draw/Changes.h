#pragma once

#include <span>
#include <vector>

#include "engine/draw/PixelQuad.h"

namespace plorx {

// Which parts of a window have changed, in squares of some pixels.
class Changes {
 public:
  Changes(int width, int height);

  void add(const PixelBox& box);
  // Where two frames, from below to above, may look different.
  void add(std::span<const PixelQuad> one, std::span<const PixelQuad> other);
  // Boxes that do not overlap; empties it.
  std::vector<PixelBox> take();

 private:
  PixelBox m_whole;
  int m_columns;
  std::vector<char> m_squares;  // row by row
};

}  // namespace plorx
