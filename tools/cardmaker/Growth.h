#pragma once

#include <map>

class MsgCardUnit;
class MsgEquipUnit;

// What a player makes of the bare card of CardMaker.h.
namespace plorx {

class GameTables;

// By attribute id.
using Gains = std::map<int, int>;

// Main attributes, the extra ones that its quality has opened, and its extra slots.
void addGainsOf(GameTables& tables, const MsgEquipUnit& piece, Gains& gains);

struct Bonuses {
  Gains amounts;
  Gains percents;  // of all else together
};

// Fills in all that follows from the card's level, rank, element level and skills, with what comes
// from outside it: attributes, power, and what the next level and rank will bring.
void growCard(GameTables& tables, MsgCardUnit& card, const Bonuses& bonuses = {});

}  // namespace plorx
