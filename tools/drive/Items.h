#pragma once

#include <map>

namespace plorx::drive {

class Play;
class Words;

// "ID [N|+N|-N]": client and server agree on the item's amount, and it is N or has moved by N since
// the last look. Of what only a mode's own answers tell, the server's word is taken.
void checkItem(Play& play, Words& words);

// What the server says of every item, the skill points and the experience.
std::map<int, int> serversAmounts(Play& play);

// The same agreement on all other items, and on the skill points and the experience.
void checkAmounts(Play& play);

// And on those of the modes' own currencies that a resource bar shows just now. Tells how many.
int checkBars(Play& play);

}  // namespace plorx::drive
