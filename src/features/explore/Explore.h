#pragma once

namespace plorx {

class QKMessage;

void addExploreRoutes(QKMessage& connection);

// The exploration scene with the board of that difficulty: the way back from the pedlar.
void openBoard(int difficulty);

}  // namespace plorx
