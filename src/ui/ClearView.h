#pragma once

namespace plorx {

class Node;

// A story, a new card, a prize, a letter: while such a screen stands, chat lines stay away.
void keepClear(Node& screen);
bool isKeptClear();

}  // namespace plorx
