#pragma once

#include <string>
#include <string_view>

namespace plorx {

// Makes a text from outside, such as a player's name, safe inside rich-text markup: the signs that
// separate its segments and keys become their full-width forms and show as typed.
std::string markupText(std::string_view outside);

}  // namespace plorx
