#pragma once

#include <string>
#include <vector>

namespace plorx {
class Director;
}

namespace plorx::drive {

struct Excuses {
  std::vector<std::string> places;  // not checked, with all that is below them
  std::vector<std::string> typed;   // what players have typed may look like a placeholder
};

// What a player would frown at in the topmost layer, a line for each:
// - a text's name or a placeholder in place of words,
// - a text that leaves its panel, its list or the screen, or was shrunk below 14,
// - two texts that overlap with no picture between them,
// - a control that is off the screen, outside a list.
// The places of texts that are just moving do not count.
std::vector<std::string> findBlemishes(const Director& director, const Excuses& excuses);

}  // namespace plorx::drive
