#pragma once

class MsgEquipAttrUnit;
class MsgEquipUnit;

namespace plorx::devserver {

class Dice;
class Visit;

// A new piece in the bag, with its extra attributes rolled. The ledger gives pieces through this.
MsgEquipUnit& addPiece(Visit& visit, int item);
// Null for a key that he does not hold.
MsgEquipUnit* pieceOf(Visit& visit, int key);
void removePiece(Visit& visit, int key);
// Another extra attribute in this one's place, with a value of that grade, 1 to 5.
void rollExtra(Dice& dice, MsgEquipAttrUnit& extra, int grade);
// Works out main attributes, power and the next step anew. After every change of a piece.
void remakePiece(Visit& visit, MsgEquipUnit& piece);

}  // namespace plorx::devserver
