#pragma once

#include <functional>

// What both screens of the endless defence offer. All of it ends with the screen.
namespace plorx {

class Owner;

// Says why not, or asks and sweeps.
void askToSweep(const Owner& screen, std::function<void()> swept);
// Fetches both rankings and shows them.
void openEndlessRanking(const Owner& screen);

}  // namespace plorx
