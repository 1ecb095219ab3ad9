#pragma once

#include <vector>

namespace plorx::devserver {

class Visit;

// For as long as the title table says, or for so many seconds.
void giveTitle(Visit& visit, int title, int seconds = 0);
// Of the titles from `first` to `last`, the best that this place in a ranking earns, if any.
void giveTitleOfRank(Visit& visit, int rank, int first, int last);
std::vector<int> ownedTitles(Visit& visit);

}  // namespace plorx::devserver
