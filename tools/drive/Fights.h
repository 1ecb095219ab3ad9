#pragma once

namespace plorx::drive {

class Driver;
class Play;
class Words;

// Runs the battle that has begun, or is being loaded, to its result. "win" and "lose" weaken one
// side first; "fair" leaves both as they are.
void fightItOut(Play& play, Words& words);

// The same for a battle in whatever state a monkey has left it. It gives up where the battle stands
// still, and does not wait for the report's answer.
void hastenBattle(Driver& driver, bool win);

// The words are a card of the player's side, an attribute's number and the value that it must have.
void checkFighter(Play& play, Words& words);

// The words are a fight type and a seed. The server takes the report without its mode's rules.
void enterRandomBattle(Play& play, Words& words);

}  // namespace plorx::drive
