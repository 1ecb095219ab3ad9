#pragma once

namespace plorx {

class QKMessage;

void addExploreRoutes(QKMessage& connection);
// MODULE_TS, and MODULE_TS_M: the board last played, with the reward of its fight.
void addExplore();

// The exploration scene with the board of that difficulty: the way back from the pedlar.
void openBoard(int difficulty);

}  // namespace plorx
