#include "platform/PictureFile.h"

#include <cstddef>

namespace plorx {
namespace {

constexpr std::string_view kPng = "\x89PNG\r\n\x1a\n", kJpg = "\xff\xd8\xff", kJpgEnd = "\xff\xd9";

// Numbers beyond the end of the file are 0.
struct Header {
  std::string_view bytes;

  int64_t at(size_t place) const {
    return place < bytes.size() ? static_cast<uint8_t>(bytes[place]) : 0;
  }
  int64_t bigEndian(size_t place, size_t length) const {
    int64_t value = 0;
    for (size_t i = 0; i < length; ++i) value = value << 8 | at(place + i);
    return value;
  }
  int64_t littleEndian(size_t place, size_t length) const {
    int64_t value = 0;
    while (length-- > 0) value = value << 8 | at(place + length);
    return value;
  }
  bool has(size_t place, std::string_view text) const {
    return place < bytes.size() && bytes.substr(place).starts_with(text);
  }
};

// Its decoder reads zeros behind the end of the file, for ever, so all its chunks have to be there.
std::optional<PixelSize> pngSize(const Header& file) {
  constexpr size_t kFrame = 12;  // a chunk's length and name before it, its sum behind it
  for (size_t place = kPng.size(); place + kFrame <= file.bytes.size();) {
    const auto length = static_cast<size_t>(file.bigEndian(place, 4));
    if (length > file.bytes.size() - place - kFrame) return {};
    if (file.has(place + 4, "IEND")) return PixelSize{file.bigEndian(16, 4), file.bigEndian(20, 4)};
    place += kFrame + length;
  }
  return {};
}

// The size stands in the frame's segment, behind those for colours, comments and previews. What is
// cut off would be shown half grey, and the four colours of print as others.
std::optional<PixelSize> jpgSize(const Header& file) {
  for (size_t place = 2; file.at(place) == 0xFF;) {
    const int64_t kind = file.at(place + 1);
    const bool frame = kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC;
    if (frame) {
      const size_t end = file.bytes.rfind(kJpgEnd);
      if (end == file.bytes.npos || end < place || file.at(place + 9) == 4) return {};
      return PixelSize{file.bigEndian(place + 7, 2), file.bigEndian(place + 5, 2)};
    }
    place += kind == 0xFF ? 1 : 2 + static_cast<size_t>(file.bigEndian(place + 2, 2));
  }
  return {};
}

std::optional<PixelSize> webpSize(const Header& file) {
  constexpr int64_t kSide = 0x3FFF;
  if (file.has(12, "VP8 "))
    return PixelSize{file.littleEndian(26, 2) & kSide, file.littleEndian(28, 2) & kSide};
  if (file.has(12, "VP8L")) {
    const int64_t sides = file.littleEndian(21, 4);
    return PixelSize{(sides & kSide) + 1, (sides >> 14 & kSide) + 1};
  }
  if (file.has(12, "VP8X"))
    return PixelSize{file.littleEndian(24, 3) + 1, file.littleEndian(27, 3) + 1};
  return {};
}

}  // namespace

std::optional<PixelSize> pictureSize(std::string_view bytes) {
  const Header file{bytes};
  if (file.has(0, kPng)) return pngSize(file);
  if (file.has(0, kJpg)) return jpgSize(file);
  if (file.has(0, "RIFF") && file.has(8, "WEBP")) return webpSize(file);
  return {};
}

}  // namespace plorx
