#pragma once

namespace plorx {

class Node;

// A story, a new card, a result: while such a screen stands, chat lines stay away.
void keepClear(Node& screen);
bool isKeptClear();

}  // namespace plorx
