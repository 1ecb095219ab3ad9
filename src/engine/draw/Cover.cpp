#include "engine/draw/Cover.h"

#include <algorithm>
#include <cmath>

namespace plorx {

// Each pixel takes the most that a disc around it meets. A covered one reaches half a pixel beyond
// its middle, and so does the one that is reached.
Cover Cover::withRim(int pixels) const {
  Cover grown(width + 2 * pixels, height + 2 * pixels);
  for (int down = -pixels; down <= pixels; ++down) {
    for (int right = -pixels; right <= pixels; ++right) {
      const double inside = pixels + 1 - std::hypot(right, down);
      if (inside <= 0) continue;
      const auto share = static_cast<unsigned>(std::lround(256 * std::min(inside, 1.0)));
      for (int y = 0; y < height; ++y) {
        const uint8_t* const from = row(y);
        uint8_t* const to = grown.row(y + pixels + down) + pixels + right;
        for (int x = 0; x < width; ++x) {
          to[x] = std::max(to[x], static_cast<uint8_t>(from[x] * share >> 8));
        }
      }
    }
  }
  return grown;
}

}  // namespace plorx
