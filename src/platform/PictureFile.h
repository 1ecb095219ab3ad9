#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace plorx {

struct PixelSize {
  int64_t width = 0, height = 0;
};

// What the header of a png, jpg or webp file says, before anything is decoded. Nothing for another
// file, for a png or jpg that is cut off, and for a jpg that has the colours of print.
std::optional<PixelSize> pictureSize(std::string_view file);

}  // namespace plorx
