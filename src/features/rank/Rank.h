#pragma once

#include <functional>

namespace plorx {

class QKMessage;

void addRankRoutes(QKMessage& connection);
void addRank();

// The scene of the leaderboards. Closing it runs `closeBack`, which outlives its caller's scene;
// without one it leads to the city.
void openRanks(std::function<void()> closeBack = {});

}  // namespace plorx
