#pragma once

#include <vector>

#include "cardmaker/Growth.h"
#include "devserver/Events.h"

class MsgCardUnit;
class MsgEquipUnit;

namespace plorx {
class GameTables;
}

namespace plorx::devserver {

class Visit;

namespace deed {
inline constexpr Deed cardRanked{"cardRanked"};
}

// A card is being made anew: other families add what they give it.
struct CardRemade {
  int card;
  Gains& gains;
};

// By a change of element. Whoever keeps a team puts the new card in the old one's place.
struct MainCardChanged {
  int from, to;
};

// A unit that a player can own, main characters among them.
bool isCard(GameTables& tables, int unit);
// A rank asks for herbs of five kinds, 100 ids apart: their grade at the team's level, from 1.
inline constexpr int kRankHerbs = 23000, kHerbKinds = 5, kHerbGrades = 12;
int herbGrade(Visit& visit);

// Null for a card that he does not own; souls alone do not count.
MsgCardUnit* ownedCard(Visit& visit, int id);
MsgCardUnit& mainCard(Visit& visit);
// His own, the strongest first.
std::vector<const MsgCardUnit*> strongestCards(Visit& visit, size_t most);
// Works out the values of a card anew. After every change of its growth.
void remakeCard(Visit& visit, MsgCardUnit& card);
void remakeAllCards(Visit& visit);
// Level, rank, training and skills are those of a new card.
void forgetGrowth(MsgCardUnit& card);
// After the role's element has changed: the new main character has all that the old one had grown.
void replaceMainCard(Visit& visit, int oldId);

// These leave the card to be remade. When a worn piece changes, its wearer follows by himself, and
// takes off what he can no longer wear.
void wear(Visit& visit, MsgCardUnit& card, MsgEquipUnit& piece);
void wearBest(Visit& visit, MsgCardUnit& card);
void takeOff(Visit& visit, MsgCardUnit& card, int slot);
void takeOffAll(Visit& visit, MsgCardUnit& card);

// A level takes more than its need. The main character rises no higher than the team, the others
// no higher than he; there they stop with a full bar.
void gainCardExperience(Visit& visit, MsgCardUnit& card, int experience);

}  // namespace plorx::devserver
