#pragma once

#include "ui/Callback.h"

namespace plorx {

class Node;
class QKMessage;

void addGuideRoutes(QKMessage& connection);

// Fetches the teams of a new player's first battle and enters it. `failed` runs, after the error
// has been shown, when the server has none.
void startOpeningFight(Callback<> failed);

// The cut-scenes before and after that battle. Each calls once, played out or skipped.
Ref<Node> createOpeningScene(Callback<> ended);
Ref<Node> createClosingScene(Callback<> ended);

}  // namespace plorx
