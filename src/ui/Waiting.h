#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace plorx {

class Node;
class Text;

// Small signs that something is going on, shared by all screens that wait.

// Turns the node once a second, for ever.
void spin(Node& node);

// Shows `base` with each of `tails` in turn; until the first turn the label keeps its text. A later
// call replaces it.
void showDots(Text& label, std::string base, std::vector<std::string> tails = {".", "..", "..."},
              double seconds = 0.5);
void stopDots(Text& label);

}  // namespace plorx
