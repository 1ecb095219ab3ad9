#pragma once

#include <string>
#include <string_view>

namespace plorx {

// The letters of a UTF-8 text as code points; a byte that fits nowhere counts as U+FFFD.
std::u32string decodeUtf8(std::string_view text);
std::string encodeUtf8(std::u32string_view letters);
// The place of the first byte that is none, or the end.
size_t validUtf8(std::string_view text);

}  // namespace plorx
