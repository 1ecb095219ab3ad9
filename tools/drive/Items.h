#pragma once

namespace plorx::drive {

class Play;
class Words;

// "ID [N|+N|-N]": client and server agree on the item's amount, and it is N or has moved by N since
// the last look. Of what only a mode's own answers tell, the server's word is taken.
void checkItem(Play& play, Words& words);

// The same agreement on every item that there is, and on the skill points and the experience.
void checkAmounts(Play& play);

}  // namespace plorx::drive
