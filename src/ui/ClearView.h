#pragma once

#include <vector>

namespace plorx {

class Node;

// Chat lines and the marquee stay away from what is being read or answered: all that darkens what
// lies behind it, as its layout says, and the few other screens that ask for it.
void keepClear(Node& screen);
bool isKeptClear();
// Those that are shown.
std::vector<const Node*> keptClear();

}  // namespace plorx
