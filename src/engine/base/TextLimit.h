#pragma once

#include <string>
#include <string_view>

namespace plorx {

// How much there may be of a text that somebody types.
struct TextLimit {
  size_t letters;
  size_t lines = 1;  // as they are written; a long one may need several on the screen
};

// What of a text may be shown: lines end with '\n', whatever system it is from, and what has no
// picture is gone. Where there is room for one line alone, breaks at its ends are gone, too; any
// other break too many becomes a blank. The text ends where it is too long.
std::u32string readable(std::string_view text, TextLimit limit);

// It is readable as it is, all of it.
bool fits(std::string_view text, TextLimit limit);

}  // namespace plorx
