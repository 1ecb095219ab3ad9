/*
 * Checks, decodes and encodes UTF-8. At a broken sequence validUtf8() stops, while decodeUtf8()
 * puts U+FFFD and goes on.
 */
#include "engine/base/Utf8.h"

#include <algorithm>
#include <cstdint>
#include <cstring>

namespace plorx {
namespace {

// How many bytes one well-formed character takes at `p`; 0 when it is none.
int characterLength(const unsigned char* p, const unsigned char* end) {
  // The length is compared before a byte is read, so a character cut off by the end is not read
  // past it.
  const auto tail = [&](int n) {
    return end - p > n &&
           std::all_of(p + 1, p + n + 1, [](unsigned char c) { return (c & 0xC0) == 0x80; });
  };
  if (p[0] < 0x80) return 1;
  // 80 to BF are tail bytes, C0 and C1 could only start overlong forms, and from F5 on the values
  // lie beyond U+10FFFF.
  if (p[0] < 0xC2 || p[0] > 0xF4) return 0;
  if (p[0] < 0xE0) return tail(1) ? 2 : 0;
  if (p[0] < 0xF0) {
    if (!tail(2)) return 0;
    // E0 with a second byte below A0 would fit into two bytes; ED with A0 or more gives D800 to
    // DFFF.
    const bool overlong = p[0] == 0xE0 && p[1] < 0xA0, surrogate = p[0] == 0xED && p[1] >= 0xA0;
    return overlong || surrogate ? 0 : 3;
  }
  if (!tail(3)) return 0;
  // Likewise F0 below 90 would fit into three bytes, and F4 from 90 on passes U+10FFFF.
  return (p[0] == 0xF0 && p[1] < 0x90) || (p[0] == 0xF4 && p[1] >= 0x90) ? 0 : 4;
}

}  // namespace

size_t validUtf8(std::string_view text) {
  const auto* const begin = reinterpret_cast<const unsigned char*>(text.data());
  const auto* const end = begin + text.size();
  const unsigned char* p = begin;
  while (p < end) {
    uint64_t eight;
    // ASCII has no high bit, so eight such bytes pass in one test. memcpy, because p may be
    // unaligned.
    if (end - p >= 8 && (std::memcpy(&eight, p, 8), (eight & 0x8080808080808080u) == 0)) {
      p += 8;
      continue;
    }
    const int length = characterLength(p, end);
    if (length == 0) break;
    p += length;
  }
  return p - begin;
}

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
    // The mask keeps the lead's own bits: 1F, 0F or 07 for one, two or three tails. E2 82 AC
    // starts with 2 and ends as U+20AC.
    char32_t letter = more <= 0 ? lead : lead & (0x3F >> more);
    bool whole = more >= 0 && lead < 0xF5;
    for (int k = 0; whole && k < more; ++k) {
      // A byte that is no tail stays unread and starts the next letter: C3 41 gives U+FFFD, then
      // 'A'.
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
