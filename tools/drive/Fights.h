#pragma once

namespace plorx::drive {

class Play;
class Words;

// Runs the battle that has begun, or is being loaded, to its result. "win" and "lose" weaken one
// side first; "fair" leaves both as they are.
void fightItOut(Play& play, Words& words);

// The words are a card of the player's side, an attribute's number and the value that it must have.
void checkFighter(Play& play, Words& words);

// The words are a fight type and a seed. The server takes the report without its mode's rules.
void enterRandomBattle(Play& play, Words& words);

}  // namespace plorx::drive
