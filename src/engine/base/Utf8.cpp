#include "engine/base/Utf8.h"

namespace plorx {

std::u32string decodeUtf8(std::string_view text) {
  std::u32string result;
  result.reserve(text.size());
  for (size_t i = 0; i < text.size();) {
    const auto byte = [&](size_t k) { return static_cast<unsigned char>(text[k]); };
    const unsigned char lead = byte(i++);
    const int more = lead < 0x80                   ? 0
                     : lead >= 0xF0 && lead < 0xF5 ? 3
                     : lead >= 0xE0                ? 2
                     : lead >= 0xC2                ? 1
                                                   : -1;
    char32_t letter = more <= 0 ? lead : lead & (0x3F >> more);
    bool whole = more >= 0 && lead < 0xF5;
    for (int k = 0; whole && k < more; ++k) {
      whole = i < text.size() && (byte(i) & 0xC0) == 0x80;
      if (whole) letter = (letter << 6) | (byte(i++) & 0x3F);
    }
    result.push_back(whole ? letter : U'\xFFFD');
  }
  return result;
}

std::string encodeUtf8(std::u32string_view letters) {
  std::string result;
  const auto tail = [&](char32_t letter, int shift) {
    result.push_back(static_cast<char>(0x80 | ((letter >> shift) & 0x3F)));
  };
  for (const char32_t letter : letters) {
    if (letter < 0x80) {
      result.push_back(static_cast<char>(letter));
    } else if (letter < 0x800) {
      result.push_back(static_cast<char>(0xC0 | (letter >> 6)));
      tail(letter, 0);
    } else if (letter < 0x10000) {
      result.push_back(static_cast<char>(0xE0 | (letter >> 12)));
      tail(letter, 6);
      tail(letter, 0);
    } else {
      result.push_back(static_cast<char>(0xF0 | (letter >> 18)));
      tail(letter, 12);
      tail(letter, 6);
      tail(letter, 0);
    }
  }
  return result;
}

}  // namespace plorx
