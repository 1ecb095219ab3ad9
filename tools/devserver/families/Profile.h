#pragma once

#include <vector>

namespace plorx::devserver {

class Visit;

// For as long as the title table says, or for so many seconds.
void giveTitle(Visit& visit, int title, int seconds = 0);
std::vector<int> ownedTitles(Visit& visit);

}  // namespace plorx::devserver
