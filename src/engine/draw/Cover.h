#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace plorx {

// How much of each pixel is covered, row by row from the top: the shape of letters.
struct Cover {
  int width = 0, height = 0;
  std::vector<uint8_t> shares;  // of 255

  Cover(int w, int h)
      : width(w), height(h), shares(static_cast<size_t>(w) * static_cast<size_t>(h)) {}
  uint8_t* row(int y) {
    return shares.data() + static_cast<size_t>(y) * static_cast<size_t>(width);
  }
  const uint8_t* row(int y) const { return const_cast<Cover*>(this)->row(y); }
  // The shape with a round rim of so many pixels, which stand on each side of the picture, too.
  Cover withRim(int pixels) const;
};

}  // namespace plorx
