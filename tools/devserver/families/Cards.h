#pragma once

#include <vector>

class MsgCardUnit;

namespace plorx {
class GameTables;
}

namespace plorx::devserver {

class Visit;

// A unit that a player can own, main characters among them.
bool isCard(GameTables& tables, int unit);
// Those that can be collected.
std::vector<int> allHeroes(GameTables& tables);

// Null for a card that he does not own; souls alone do not count.
MsgCardUnit* ownedCard(Visit& visit, int id);
MsgCardUnit& mainCard(Visit& visit);
// His own, the strongest first.
std::vector<const MsgCardUnit*> strongestCards(Visit& visit, size_t most);
// Works out the values of a card anew. After every change of its growth.
void remakeCard(Visit& visit, MsgCardUnit& card);
// A level takes more than its need. The main character rises no higher than the team, the others
// no higher than he; there they stop with a full bar.
void gainCardExperience(Visit& visit, MsgCardUnit& card, int experience);

}  // namespace plorx::devserver
