/*
 * Replaces four ASCII signs byte by byte, which cannot split a UTF-8 character because the bytes
 * of its longer characters all lie above the ASCII range.
 */
#include "runtime/Markup.h"

namespace plorx {

std::string markupText(std::string_view outside) {
  std::string safe;
  safe.reserve(outside.size());
  for (const char sign : outside) {
    switch (sign) {
      case ',':
        safe += "，";
        break;
      case '<':
        safe += "＜";
        break;
      case '>':
        safe += "＞";
        break;
      case '=':
        safe += "＝";
        break;
      default:
        safe += sign;
    }
  }
  return safe;
}

}  // namespace plorx
