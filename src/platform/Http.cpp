/*
 * Percent-encodes a text byte by byte, so a character of several bytes becomes several groups: é
 * in UTF-8 gives %C3%A9.
 */
#include "platform/Http.h"

#include <fmt/format.h>

namespace plorx {

std::string urlEncode(std::string_view text) {
  static constexpr std::string_view kPlain =
      "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
  std::string encoded;
  for (const char byte : text) {
    if (kPlain.find(byte) != std::string_view::npos) {
      encoded += byte;
    } else {
      // Without the cast a negative char would be written with a minus sign.
      encoded += fmt::format("%{:02X}", static_cast<unsigned char>(byte));
    }
  }
  return encoded;
}

}  // namespace plorx
