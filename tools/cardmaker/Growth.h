#pragma once

#include <map>

class MsgCardUnit;
class MsgEquipUnit;
class MsgTrumpUnit;

// What a player makes of the bare card of CardMaker.h.
namespace plorx {

class GameTables;

// By attribute id.
using Gains = std::map<int, int>;

// Main attributes, the extra ones that its quality has opened, and its extra slots.
void addGainsOf(GameTables& tables, const MsgEquipUnit& piece, Gains& gains);

// Fills in all that follows from the card's level, rank, element level and skills, with what comes
// from outside it: attributes, power, and what the next level and rank will bring.
void growCard(GameTables& tables, MsgCardUnit& card, const Gains& gains = {});

// The best grade of a piece that a card of this level can wear.
int pieceOfLevel(GameTables& tables, int piece, int level);

// What a player of this level has when he spends what the campaign gives him: a rank for every five
// levels once they open, skills some way behind, and the plain pieces of his level.
MsgCardUnit makeGrownCard(GameTables& tables, int unit, int level);
// The treasure that fights for such a player.
MsgTrumpUnit makeGrownTreasure(GameTables& tables, int id, int level);

}  // namespace plorx
